namespace Korvo.Game.Player;

/// <summary>The rarities of items and heroes. The last value is not a rarity, but the number of rarities.</summary>
public enum Rarity
{
    None = 0,
    Common = 1,
    Uncommon = 2,
    Rare = 3,
    Epic = 4,
    Legendary = 5,
    Mythic = 6,
    Divine = 7,
    Astral = 8,
    Count = 9,
}
