namespace Korvo.LocalServer;

using System.Globalization;

/// <summary>
/// Splits documents into the rows of the database. Only inventories have more than one row, because they can contain
/// thousands of items, of which a turn changes a few. Items whose ids were created around the same time share a row, so
/// an item never moves to another row because others are added or removed.
/// </summary>
static class DocumentRows
{
    /// <summary>How many consecutive ids share a row.</summary>
    const int IdsPerRow = 256;

    /// <summary>
    /// Splits a document into rows, which keep its order. The first row always exists and has the document's name.
    /// </summary>
    public static List<(string Name, object Part)> Split(string name, object document)
    {
        if (document is not List<InventoryItemDto> items)
            return [(name, document)];

        long lastRowNumber = 0;
        var part = new List<InventoryItemDto>();
        var rows = new List<(string, object)> { (name, part) };
        foreach (var item in items)
        {
            long rowNumber = GetSerialNumber(item) / IdsPerRow;
            // An item that is out of order stays in the row of the item before it, so that the rows keep the order.
            if (rowNumber > lastRowNumber)
            {
                lastRowNumber = rowNumber;
                part = [];
                rows.Add(($"{name}.{rowNumber}", part));
            }
            part.Add(item);
        }
        return rows;
    }

    /// <param name="parts">The contents of the rows, in their order.</param>
    public static T Join<T>(List<T> parts)
    {
        if (parts.Count == 1)
            return parts[0];

        // Only inventories have more than one row.
        var items = parts.Cast<List<InventoryItemDto>>().SelectMany(part => part).ToList();
        return (T)(object)items;
    }

    /// <summary>The increasing number at the end of an id; 0 for the player's initial items, which have none.</summary>
    static long GetSerialNumber(InventoryItemDto item)
    {
        var end = item.Id.AsSpan(item.Id.LastIndexOf('-') + 1);
        bool isNumber = long.TryParse(end, NumberStyles.None, CultureInfo.InvariantCulture, out long number);
        return isNumber ? number : 0;
    }
}
