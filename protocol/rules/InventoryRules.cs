namespace Korvo.Protocol;

/// <summary>
/// Which items of an inventory share a stack, and which are used up first. Customized items are kept apart, so that
/// players do not lose by accident what they have paid for.
/// </summary>
public static class InventoryRules
{
    extension(ItemType kind)
    {
        /// <summary>Whether the inventory has a separate record for each item of this type.</summary>
        public bool IsPiece =>
            kind
                is ItemType.ITEM
                    or ItemType.BASE_ITEM
                    or ItemType.RUNE
                    or ItemType.CATALYST
                    or ItemType.SKIN
                    or ItemType.ENCHANT_ITEM;

        /// <summary>
        /// Whether a single record contains the amount of an item. The record is kept when the amount is 0.
        /// </summary>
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
        public CustomizationKinds CustomizationKinds => GetCustomizationKinds(piece.Customization);

        /// <summary>Whether the item has a stack for itself, because it is customized.</summary>
        public bool IsCustomized => piece.CustomizationKinds != CustomizationKinds.Nothing;
    }

    public static CustomizationKinds GetCustomizationKinds(CustomizationData customization) =>
        customization == null
            ? CustomizationKinds.Nothing
            : (customization.Skins is { Count: > 0 } ? CustomizationKinds.Skins : 0)
                | (customization.Rune != null ? CustomizationKinds.Rune : 0)
                | (customization.Enchantment != null ? CustomizationKinds.Enchantment : 0)
                | (customization.Dyes is { Count: > 0 } ? CustomizationKinds.Dye : 0)
                | (string.IsNullOrEmpty(customization.PatternId) ? 0 : CustomizationKinds.Pattern)
                | (string.IsNullOrEmpty(customization.TransmogTemplate) ? 0 : CustomizationKinds.Shape);

    /// <summary>
    /// Sorts items in the order in which a price uses them up. The lowest rarity comes first; within a rarity, the
    /// order is: plain, enchanted, with a rune, with a changed look.
    /// </summary>
    public static IOrderedEnumerable<T> OrderByCheapest<T>(
        this IEnumerable<T> items,
        Func<T, CustomizationKinds> getCustomizationKinds,
        Func<T, Rarity> getRarity
    ) =>
        items
            .OrderBy(getRarity)
            .ThenBy(piece =>
                getCustomizationKinds(piece) switch
                {
                    CustomizationKinds.Nothing => 0,
                    CustomizationKinds.Enchantment => 1,
                    var its when (its & CustomizationKinds.Looks) == 0 => 2,
                    _ => 3,
                }
            );

    /// <summary>
    /// Whether there is no room for a reward. Gear and runes need a place in the storage. Everything else has a limit
    /// of its own: all of the catalysts must fit, but only one of other items.
    /// </summary>
    /// <param name="limit">The limit for this item; below 0 for none.</param>
    public static bool IsFull(ItemType kind, long count, long owned, long limit, bool isStorageFull) =>
        kind is ItemType.ITEM or ItemType.BASE_ITEM or ItemType.RUNE
            ? isStorageFull
            : limit >= 0 && owned + (kind == ItemType.CATALYST ? count : 1) > limit;
}

/// <summary>What can be applied to a piece of gear.</summary>
[Flags]
public enum CustomizationKinds
{
    Nothing = 0,

    /// <summary>The player gets the skins back when the item is used up.</summary>
    Skins = 1,
    Rune = 2,
    Enchantment = 4,
    Dye = 8,
    Pattern = 16,
    Shape = 32,

    Looks = Skins | Dye | Pattern | Shape,
}
