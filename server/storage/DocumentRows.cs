namespace Korvo.LocalServer;

using System.Globalization;

/// <summary>
/// Stores documents in the rows of the database. Only inventories have more than one row, because they can contain
/// thousands of items, of which a turn changes a few. Items whose ids were created around the same time share a row, so
/// an item never moves to another row because others are added or removed.
/// </summary>
sealed class DocumentRows(Store store, JsonCache jsonCache)
{
    /// <summary>How many consecutive ids share a row.</summary>
    const int IdsPerRow = 256;

    readonly MemoryStream _bytes = new();

    /// <summary>Reads all rows of a document, in the order of the numbers in their names.</summary>
    public List<(string Name, string Text)> Read(DocumentKey key) =>
        store.Query(
            $"SELECT {key.KeyColumn}, CAST(body AS TEXT) FROM {key.Table} WHERE {key.Condition} ORDER BY length({key.KeyColumn}), {key.KeyColumn}",
            row => (row.GetString(0), row.GetString(1)),
            key.Owner,
            key.Name
        );

    /// <returns>The size of the row in bytes.</returns>
    public int Write(DocumentKey row, object part)
    {
        _bytes.SetLength(0);
        using (var text = new StreamWriter(_bytes, bufferSize: 8192, leaveOpen: true))
            Json.Write(part, text, jsonCache);
        store.Execute(
            $"INSERT OR REPLACE INTO {row.Table} VALUES (?1, ?2, CAST(?3 AS TEXT))",
            row.Owner,
            row.Name,
            _bytes.ToArray()
        );
        return (int)_bytes.Length;
    }

    /// <summary>Deletes a document with all its rows, or a single row.</summary>
    public void Delete(DocumentKey key) =>
        store.Execute($"DELETE FROM {key.Table} WHERE {key.Condition}", key.Owner, key.Name);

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
