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

    /// <summary>Selects all rows of an account's document: for "Inventory", also "Inventory.1" and so on.</summary>
    const string AllRowsOfAccount = "account = ?1 AND name BETWEEN ?2 AND ?2 || '.~'";

    readonly MemoryStream _bytes = new();

    /// <summary>Reads all rows of a document, in the order of the numbers in their names.</summary>
    public List<(string Name, string Text)> Read(DocumentKey key)
    {
        string sql = key.IsOfAccount
            ? $"SELECT name, CAST(body AS TEXT) FROM documents WHERE {AllRowsOfAccount} ORDER BY length(name), name"
            : "SELECT id, CAST(body AS TEXT) FROM records WHERE kind = ?1 AND id = ?2";
        return store.Query(sql, row => (row.GetString(0), row.GetString(1)), key.Owner, key.Name);
    }

    /// <returns>The size of the row in bytes.</returns>
    public int Write(DocumentKey row, object part)
    {
        _bytes.SetLength(0);
        using (var text = new StreamWriter(_bytes, bufferSize: 8192, leaveOpen: true))
            Json.Write(part, text, jsonCache);
        string table = row.IsOfAccount ? "documents" : "records";
        store.Execute(
            $"INSERT OR REPLACE INTO {table} VALUES (?1, ?2, CAST(?3 AS TEXT))",
            row.Owner,
            row.Name,
            _bytes.ToArray()
        );
        return (int)_bytes.Length;
    }

    /// <summary>Deletes a document with all its rows.</summary>
    public void Delete(DocumentKey key)
    {
        string sql = key.IsOfAccount
            ? $"DELETE FROM documents WHERE {AllRowsOfAccount}"
            : "DELETE FROM records WHERE kind = ?1 AND id = ?2";
        store.Execute(sql, key.Owner, key.Name);
    }

    /// <summary>Deletes one row of an inventory. Other documents only have one.</summary>
    public void DeleteRow(DocumentKey row) =>
        store.Execute("DELETE FROM documents WHERE account = ?1 AND name = ?2", row.Owner, row.Name);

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
