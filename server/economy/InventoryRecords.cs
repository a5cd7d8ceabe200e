namespace Korvo.LocalServer;

/// <summary>Creates the records for changes of an inventory: copies of the items with signed counts.</summary>
public static class InventoryRecords
{
    extension(InventoryItemDto item)
    {
        public bool OccupiesSlot => item is { Types: ItemType.ITEM or ItemType.RUNE, Status: not ItemStatus.EQUIPPED };
    }

    /// <summary>Multiplies a price or reward.</summary>
    public static List<ShortItemDto> Multiply(this IEnumerable<ShortItemDto> items, long times) =>
        [.. items.Select(thing => thing.WithValue(thing.Value * times))];

    /// <summary>Converts changes for replies in which spent items have positive counts.</summary>
    public static List<InventoryItemDto> WithPositiveCounts(this List<InventoryItemDto> changes) =>
        changes.ConvertAll(change => CreateChange(change, Math.Abs(change.Count)));

    internal static InventoryItemDto CreateChange(InventoryItemDto item, long count)
    {
        var change = InventoryItemDto.CloneWithoutCustomization(item);
        change.Count = count;
        change.Customization = item.Customization; // not copied, because the change is sent within the turn
        return change;
    }

    /// <summary>
    /// Creates the record of a change. If the current reply does not contain it, or the client cannot apply it, the
    /// client gets its whole state.
    /// </summary>
    internal static InventoryItemDto ReportChange(this Turn turn, InventoryItemDto item, long count)
    {
        bool isInReply = turn.Transaction.ReplyingTurn == turn;
        bool isIgnoredByClient = item.Types is ItemType.TOKEN_RARITY or ItemType.SHIELD_PATTERN;
        if (!isInReply || isIgnoredByClient)
            turn.Refresh(RemoteEventName.player);
        return CreateChange(item, count);
    }
}
