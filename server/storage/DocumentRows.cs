namespace Korvo.LocalServer;

using System.Globalization;

/// <summary>
/// The rows in which a document lies in the file. Nearly every one has a single row. An inventory can hold thousands of
/// things, of which a turn changes a few, so those whose ids were given out together have a row of their own. Nothing
/// moves to another row when something else comes or goes.
/// </summary>
static class DocumentRows
{
    /// <summary>How many ids in succession share a row.</summary>
    const int IdsPerRow = 256;

    /// <summary>In the order of the document. The first row is always there, under the document's own name.</summary>
    public static List<(string Name, object Part)> Split(string name, object document)
    {
        if (document is not List<InventoryItemDto> items)
            return [(name, document)];
        long last = 0;
        var part = new List<InventoryItemDto>();
        var rows = new List<(string, object)> { (name, part) };
        foreach (var item in items)
        {
            long number = GetSerialNumber(item) / IdsPerRow;
            // What is out of order stays with what stands before it: so the rows tell the order, whatever it is.
            if (number > last)
            {
                last = number;
                part = [];
                rows.Add(($"{name}.{number}", part));
            }
            part.Add(item);
        }
        return rows;
    }

    /// <param name="parts">What the rows hold, in their order.</param>
    public static T Join<T>(List<T> parts) =>
        parts is [var whole]
            ? whole
            : (T)(object)parts.Cast<List<InventoryItemDto>>().SelectMany(part => part).ToList();

    /// <summary>An id ends with a number that grows, but for what a player begins with.</summary>
    static long GetSerialNumber(InventoryItemDto item) =>
        long.TryParse(
            item.Id.AsSpan(item.Id.LastIndexOf('-') + 1),
            NumberStyles.None,
            CultureInfo.InvariantCulture,
            out long number
        )
            ? number
            : 0;
}
