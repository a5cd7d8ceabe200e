namespace Korvo.Game.DTO;

/// <summary>A building or recipe that a new level of the player unlocks.</summary>
public sealed class UnlockContentDto
{
    public UnlockContentType Type;
    public string Id;
    public int Value;
    public string Icon;
}

public enum UnlockContentType
{
    Building,
    Recipe,
}
