namespace Korvo.LocalServer;

/// <summary>
/// The two shapes of what a player owns: a record for each piece, or one amount for each template, which stays when it
/// is used up. A change is such a record too, with the same uid and a signed count.
/// </summary>
public static class InventoryRecords
{
    extension(ItemType kind)
    {
        public bool IsPiece =>
            kind
                is ItemType.ITEM
                    or ItemType.BASE_ITEM
                    or ItemType.RUNE
                    or ItemType.CATALYST
                    or ItemType.SKIN
                    or ItemType.ENCHANT_ITEM;

        public bool IsAmount =>
            kind
                is ItemType.COIN
                    or ItemType.TOKEN_RARITY
                    or ItemType.DYE
                    or ItemType.CRAFT_BOOSTER
                    or ItemType.TIME_SCROLL
                    or ItemType.SHIELD_PATTERN;
    }

    extension(InventoryItemDto item)
    {
        public bool TakesAPlace => item is { Types: ItemType.ITEM or ItemType.RUNE, Status: not ItemStatus.EQUIPPED };

        public bool IsCustomised => item.StandsAlone || !string.IsNullOrEmpty(item.Customization?.PatternId);

        /// <summary>
        /// The client shows it by itself, and not in a stack. A pattern alone does not set a shield apart.
        /// </summary>
        public bool StandsAlone =>
            item.Customization is { } its
            && (
                its.Skins.Count + its.Dyes.Count > 0
                || its.Rune != null
                || its.Enchantment != null
                || !string.IsNullOrEmpty(its.TransmogTemplate)
            );
    }

    /// <summary>A price or reward so many times over.</summary>
    public static List<ShortItemDto> Times(this IEnumerable<ShortItemDto> things, long times) =>
        [.. things.Select(thing => thing.WithValue(thing.Value * times))];

    /// <summary>For the replies that name what was spent in positive numbers.</summary>
    public static List<InventoryItemDto> Unsigned(this List<InventoryItemDto> changes) =>
        changes.ConvertAll(change => Change(change, Math.Abs(change.Count)));

    internal static InventoryItemDto Change(InventoryItemDto item, long count)
    {
        var change = InventoryItemDto.CloneWithoutCustomization(item);
        change.Count = count;
        change.Customization = item.Customization;
        return change;
    }

    /// <summary>
    /// Has the client told of a change: by the whole state, unless the reply carries it and the client can add it up.
    /// </summary>
    internal static InventoryItemDto Tell(this Turn turn, InventoryItemDto item, long count)
    {
        if (turn.Transaction.Replying != turn || item.Types is ItemType.TOKEN_RARITY or ItemType.SHIELD_PATTERN)
            turn.Refresh(RemoteEventName.player);
        return Change(item, count);
    }
}
