namespace Korvo.Game.DTO;

/// <summary>An item that can drop, its chance, and the possible amounts.</summary>
public sealed class ChanceShortItemDto
{
    public ShortItemDto Item;

    /// <summary>From 0 to 1.</summary>
    public float DropChance;
    public int MinCount;
    public int MaxCount;
}
