namespace Korvo.Game.DTO;

/// <summary>Something that a new level of the player opens.</summary>
public sealed class UnlockContentDto
{
    public UnlockContentType Type;
    public string Id;
    public int Value;
    public string Icon;
}

/// <summary>What a new level can open.</summary>
public enum UnlockContentType
{
    Building,
    Recipe,
}
