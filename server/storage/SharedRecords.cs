namespace Korvo.LocalServer;

using System.Reflection;

/// <summary>
/// A record that belongs to no single player, such as a clan or a chat channel. It is stored under the name of its
/// class, so this must not change.
/// </summary>
public abstract class SharedRecord
{
    public required string Id { get; init; }
}

/// <summary>Marks a number or text field by which shared records can be searched or sorted.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class IndexedAttribute : Attribute;

/// <summary>
/// All shared records of one kind. They are changed in place, like the documents of an account, and saved or undone
/// with the turn. Field names are passed with <c>nameof</c>, and the fields must be marked
/// <see cref="IndexedAttribute"/>.
/// </summary>
public sealed class SharedRecords<T>
    where T : SharedRecord
{
    static readonly string Kind = typeof(T).Name;

    readonly Transaction _transaction;

    internal SharedRecords(Transaction transaction) => _transaction = transaction;

    public int Count =>
        Convert.ToInt32(FlushAndGetStore().QueryScalar($"SELECT count(*) FROM records WHERE kind = '{Kind}'"));

    /// <summary>
    /// The record with this id, or null. An invalid record is treated as missing, but stays stored, so that it can be
    /// repaired.
    /// </summary>
    public T? Find(string? id) => id == null ? null : Find((id, Text: null));

    /// <summary>Whether there is a record with this id, even if it is invalid.</summary>
    public bool IsTaken(string id) =>
        FlushAndGetStore().QueryScalar($"SELECT 1 FROM records WHERE kind = '{Kind}' AND id = ?1", id) != null;

    /// <summary>Throws an exception if the id is taken.</summary>
    public T Add(T record)
    {
        var stored = _transaction.Documents.Get(new(Kind, record.Id), create: () => record);
        if (stored != record)
            throw new InvalidOperationException($"The {Kind} {record.Id} already exists.");
        return record;
    }

    public void Remove(T record) => _transaction.Documents.Remove(new(Kind, record.Id));

    public List<T> Where(string field, object value) =>
        Select($"{GetFromWhereSql(field)} AND {GetValueSql(field)} = ?1 ORDER BY id", value);

    /// <summary>All records, the shortest ids first.</summary>
    public List<T> GetAll() => FindByIdPart("", int.MaxValue);

    /// <summary>The records whose ids contain a text, the shortest ids first.</summary>
    public List<T> FindByIdPart(string part, int limit) =>
        Select(
            $"FROM records WHERE kind = '{Kind}' AND instr(id, ?1) ORDER BY length(id), id LIMIT max(?2, 0)",
            part,
            limit
        );

    /// <summary>A page of the ranking by this field, the highest value first.</summary>
    public List<T> GetTop(string field, int limit, int skipped = 0) =>
        Select(
            $"{GetFromWhereSql(field)} ORDER BY {GetValueSql(field)} DESC, id DESC LIMIT max(?1, 0) OFFSET ?2",
            limit,
            skipped
        );

    /// <summary>The place of a value in the ranking by this field, from 1.</summary>
    public int GetRank(string field, object value)
    {
        object? higherCount = FlushAndGetStore()
            .QueryScalar($"SELECT count(*) {GetFromWhereSql(field)} AND {GetValueSql(field)} > ?1", value);
        return Convert.ToInt32(higherCount) + 1;
    }

    List<T> Select(string rows, params ReadOnlySpan<object> values) =>
        [
            .. FlushAndGetStore()
                .Query($"SELECT id, CAST(body AS TEXT) {rows}", row => (row.GetString(0), row.GetString(1)), values)
                .Select(Find)
                .OfType<T>(),
        ];

    T? Find((string Id, string? Text) stored)
    {
        try
        {
            return _transaction.Documents.Get<T>(new(Kind, stored.Id), text: stored.Text);
        }
        catch (UnreadableDocumentException)
        {
            return null;
        }
    }

    Store FlushAndGetStore()
    {
        _transaction.Documents.FlushRecords(Kind);
        return _transaction.Server.Store;
    }

    static string GetFromWhereSql(string field) =>
        typeof(T).GetField(field)?.IsDefined(typeof(IndexedAttribute)) == true
            ? $"FROM records INDEXED BY [{Kind}.{field}] WHERE kind = '{Kind}'"
            : throw new ArgumentException($"{Kind}.{field} has no index.");

    static string GetValueSql(string field) => RecordIndexes.GetValueSql(field);
}

/// <summary>The indexes of shared records. The database updates them, so a new index includes old records.</summary>
static class RecordIndexes
{
    /// <summary>Null for an invalid record, so that the others can still be found.</summary>
    public static string GetValueSql(string field) => $"iif(json_valid(body), json_extract(body, '$.{field}'), NULL)";

    public static void CreateIndexes(Store store, IEnumerable<Type> kinds)
    {
        foreach (var kind in kinds)
        {
            foreach (var field in kind.GetFields().Where(field => field.IsDefined(typeof(IndexedAttribute))))
            {
                store.Execute(
                    $"CREATE INDEX IF NOT EXISTS [{kind.Name}.{field.Name}] ON records ({GetValueSql(field.Name)}, id) WHERE kind = '{kind.Name}'"
                );
            }
        }
        store.Commit();
    }
}
