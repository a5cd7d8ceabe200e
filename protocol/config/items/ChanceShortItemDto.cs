namespace Korvo.Game.DTO;

/// <summary>Something that may drop, how likely and how much of it.</summary>
public sealed class ChanceShortItemDto
{
    public ShortItemDto Item;
    public float DropChance;
    public int MinCount;
    public int MaxCount;
}
