namespace Korvo.Protocol;

/// <summary>
/// What lies together in an inventory, and what is taken from it first. Players pay for all that a piece carries: it
/// never gets lost among its like.
/// </summary>
public static class InventoryRules
{
    extension(ItemType kind)
    {
        /// <summary>The player has a record for each of them.</summary>
        public bool IsPiece =>
            kind
                is ItemType.ITEM
                    or ItemType.BASE_ITEM
                    or ItemType.RUNE
                    or ItemType.CATALYST
                    or ItemType.SKIN
                    or ItemType.ENCHANT_ITEM;

        /// <summary>One record says how many of a template he has, and stays when they are used up.</summary>
        public bool IsAmount =>
            kind
                is ItemType.COIN
                    or ItemType.TOKEN_RARITY
                    or ItemType.DYE
                    or ItemType.CRAFT_BOOSTER
                    or ItemType.TIME_SCROLL
                    or ItemType.SHIELD_PATTERN;
    }

    extension(InventoryItemDto piece)
    {
        public Carried Carries => CarriedWith(piece.Customization);

        /// <summary>Alike pieces share a stack; one that carries anything is like no other.</summary>
        public bool StandsAlone => piece.Carries != Carried.Nothing;
    }

    public static Carried CarriedWith(CustomizationData its) =>
        its == null
            ? Carried.Nothing
            : (its.Skins is { Count: > 0 } ? Carried.Skins : 0)
                | (its.Rune != null ? Carried.Rune : 0)
                | (its.Enchantment != null ? Carried.Enchantment : 0)
                | (its.Dyes is { Count: > 0 } ? Carried.Dye : 0)
                | (string.IsNullOrEmpty(its.PatternId) ? 0 : Carried.Pattern)
                | (string.IsNullOrEmpty(its.TransmogTemplate) ? 0 : Carried.Shape);

    /// <summary>
    /// The order in which a price takes pieces: the lowest rarity first, and within one the plain pieces, then those with
    /// a rune, and last those with any look. An enchanted piece counts as plain, but its plain twins go before it.
    /// </summary>
    public static IOrderedEnumerable<T> CheapestFirst<T>(
        this IEnumerable<T> pieces,
        Func<T, Carried> carries,
        Func<T, Rarity> rarity
    ) =>
        pieces
            .OrderBy(rarity)
            .ThenBy(piece =>
                carries(piece) switch
                {
                    Carried.Nothing => 0,
                    Carried.Enchantment => 1,
                    var its when (its & Carried.Looks) == 0 => 2,
                    _ => 3,
                }
            );

    /// <summary>
    /// Whether there is no room for something that the player would get. Gear and runes need a place in the storage, and
    /// of all else he can have so much: there catalysts must all fit, while of the others it is enough if one does.
    /// </summary>
    /// <param name="limit">How much of it he can have; below 0 without end.</param>
    public static bool IsFull(ItemType kind, long count, long owned, long limit, bool isStorageFull) =>
        kind is ItemType.ITEM or ItemType.BASE_ITEM or ItemType.RUNE
            ? isStorageFull
            : limit >= 0 && owned + (kind == ItemType.CATALYST ? count : 1) > limit;
}

/// <summary>What a piece of equipment can carry.</summary>
[Flags]
public enum Carried
{
    Nothing = 0,

    /// <summary>They come back when the piece is gone.</summary>
    Skins = 1,
    Rune = 2,
    Enchantment = 4,
    Dye = 8,
    Pattern = 16,
    Shape = 32,

    Looks = Skins | Dye | Pattern | Shape,
}
