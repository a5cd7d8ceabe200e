namespace Korvo.Game.DTO;

/// <summary>A reward of any item of one type, within a range of rarities and levels.</summary>
public sealed class ItemTypeRewardItemDto : ShortItemDto
{
    public Rarity minRarity;
    public Rarity maxRarity;
    public int minLevel;
    public int maxLevel;
}
