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
    /// The order in which pieces are used up: first those that carry nothing, and of them the commonest.
    /// </summary>
    public static IOrderedEnumerable<T> PlainestFirst<T>(
        this IEnumerable<T> pieces,
        Func<T, Carried> carries,
        Func<T, Rarity> rarity
    ) => pieces.OrderBy(piece => carries(piece) != Carried.Nothing).ThenBy(rarity).ThenBy(carries);

    /// <summary>
    /// Whether there is no room for something that the player would get. Gear and runes need a place in the storage, and
    /// of all else he can have so much: there catalysts must all fit, while of the others it is enough if one does.
    /// </summary>
    /// <param name="limit">How much of it he can have; below 0 without end.</param>
    public static bool IsFull(ItemType kind, long count, long owned, long limit, bool isStorageFull) =>
        kind is ItemType.ITEM or ItemType.BASE_ITEM or ItemType.RUNE
            ? isStorageFull
            : limit >= 0 && owned + (kind == ItemType.CATALYST ? count : 1) > limit;

    /// <summary>
    /// Whether a piece can be used up to give another one this shape. It gives the one that it was made with, whatever
    /// it looks like now.
    /// </summary>
    public static bool GivesShape(this ItemArtifactDTO gear, string visualId) => gear.VisualId == visualId;
}

/// <summary>What a piece of equipment can carry, beginning with what the player would miss least.</summary>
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
