namespace Korvo.LocalServer;

/// <summary>What a player owns, and changes of it: the same records, with the same uids and signed counts.</summary>
public static class InventoryRecords
{
    extension(InventoryItemDto item)
    {
        public bool OccupiesSlot => item is { Types: ItemType.ITEM or ItemType.RUNE, Status: not ItemStatus.EQUIPPED };
    }

    /// <summary>A price or reward so many times over.</summary>
    public static List<ShortItemDto> Multiply(this IEnumerable<ShortItemDto> things, long times) =>
        [.. things.Select(thing => thing.WithValue(thing.Value * times))];

    /// <summary>For the replies that name what was spent in positive numbers.</summary>
    public static List<InventoryItemDto> WithPositiveCounts(this List<InventoryItemDto> changes) =>
        changes.ConvertAll(change => CreateChange(change, Math.Abs(change.Count)));

    internal static InventoryItemDto CreateChange(InventoryItemDto item, long count)
    {
        var change = InventoryItemDto.CloneWithoutCustomization(item);
        change.Count = count;
        change.Customization = item.Customization;
        return change;
    }

    /// <summary>
    /// Has the client told of a change: by the whole state, unless the reply carries it and the client can add it up.
    /// </summary>
    internal static InventoryItemDto ReportChange(this Turn turn, InventoryItemDto item, long count)
    {
        if (turn.Transaction.Replying != turn || item.Types is ItemType.TOKEN_RARITY or ItemType.SHIELD_PATTERN)
            turn.Refresh(RemoteEventName.player);
        return CreateChange(item, count);
    }
}
