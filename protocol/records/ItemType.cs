/*
 * Tells which kind of thing the Id of a ShortItemDto refers to, and builds such records with Of.
 */
namespace Korvo.Game.Player;

using Korvo.Game.DTO;

/// <summary>The kinds of items in prices, rewards, requirements and the inventory.</summary>
public enum ItemType
{
    /// <summary>
    /// Not the default of the enum: a record whose Type is never set has ITEM (0).
    /// ChestLoot.ParseType returns NONE for unknown keywords.
    /// </summary>
    NONE = -1,
    ITEM = 0,
    COIN = 1,
    BUILD = 2,
    UNIT = 3,
    WORK = 4,
    EXP = 5,
    TECH = 6,
    PLAYER = 7,
    QUEST = 8,
    BATTLE = 9,
    MISSION = 10,
    LOOTBOX = 11,
    SPELL = 12,
    RECIPE = 13,
    RARITY = 14,
    STAR = 15,
    /// <summary>
    /// In ChainPlan, the id is the one that all rarities of a piece of gear or a catalyst share.
    /// </summary>
    BASE_ITEM = 16,
    RUNE = 17,
    BUILD_MASTER = 18,
    TOKEN_RARITY = 19,
    TOKEN_STAR = 20,
    CATALYST = 21,
    SKIN = 22,
    PRICE_MULTI = 23,
    TOWER_LEVEL = 24,
    DYE = 25,
    TRANSMOG = 26,
    EMOTICON = 27,
    MODIFIER = 28,
    GRIND_BATTLE = 30,
    PREMIUM = 31,
    EVENT = 32,
    SUPER_PREMIUM = 33,
    A_B_TEST = 34,
    CRAFT_BOOSTER = 35,
    ENCHANT = 36,
    BOUNTY = 37,
    LABYRINTH_UNIT = 38,
    LABYRINTH_ITEM = 39,
    ENCHANT_PERK = 40,
    ENCHANT_ITEM = 41,
    TIME_SCROLL = 42,
    OPENING_DATE = 43,
    OPENING_AFTER_TIME = 44,
    SHIELD_PATTERN = 45,
    /// <summary>
    /// A kind of gear instead of one item: ChestLoot reads "item:Wpn_Axe:2:4:1:5" as this type with
    /// rarities 2 to 4 and levels 1 to 5.
    /// </summary>
    ARTIFACT_TYPE = 10000,
}

public static class ItemTypes
{
    /// <summary>Creates an amount of an item of this kind: <c>ItemType.COIN.Of("soft", 100)</c>.</summary>
    public static ShortItemDto Of(this ItemType kind, string id, long count = 1) =>
        new()
        {
            Type = kind,
            Id = id,
            Value = count,
        };
}
