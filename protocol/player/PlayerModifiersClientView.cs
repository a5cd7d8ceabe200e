namespace Korvo.Game.DTO;

/// <summary>What changes the player's economy for a while, such as boosts and events.</summary>
public sealed class PlayerModifiersClientView
{
    public List<ModifierDto> modifiers;
}

public sealed class ModifierDto
{
    public string UUID;
    public string TemplateId;
    public long StartTime;
    public long EndTime;
    public double MathValue;
}
