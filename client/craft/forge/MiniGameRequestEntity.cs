namespace Korvo.MiniGame;

/// <summary>The offer to make one recipe by hand.</summary>
public sealed class MiniGameRequestEntity(MinigameModel serverData)
{
    public string Uuid => serverData.Uuid;
    public string TemplateId => serverData.TemplateId;
}
