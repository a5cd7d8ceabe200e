namespace Korvo.LocalServer;

using System.Diagnostics.CodeAnalysis;

/// <summary>
/// The documents and shared records in memory. A turn gets them and changes them in place. At its end, either all
/// changes are written or none. If code changes a document that it has kept from an earlier turn, the current turn
/// fails, so that the change is not lost unnoticed. <see cref="Document"/> lists the states of a document.
/// </summary>
sealed class Documents(Store store, JsonCache jsonCache)
{
    /// <summary>
    /// In bytes, roughly: a last limit for what clients can make the server store. Enough for 17,000 items.
    /// </summary>
    const int MaxDocumentSize = 4 << 20;

    /// <summary>In bytes: enough for a hundred players late in the game.</summary>
    const int MaxCacheSize = 32 << 20;

    /// <summary>In bytes: enough for nearly everything of one player, apart from a large inventory.</summary>
    const int MaxVerifiedSize = 64 << 10;

    readonly Dictionary<DocumentKey, LinkedListNode<Document>> _cache = [];

    /// <summary>
    /// All documents in memory, the last used one first. Nobody may change them between turns. After each turn, only
    /// the first ones are checked for this, to save time. The others are checked when they are used again.
    /// </summary>
    readonly LinkedList<Document> _lastUsed = [];

    /// <summary>The documents that the current turn uses.</summary>
    readonly HashSet<Document> _used = [];
    readonly DocumentRows _rows = new(store, jsonCache);
    long _size;

    public UnwrittenMessages UnwrittenMessages { get; } = new();

    // ---- during a turn ----

    /// <param name="create">Creates the document if it is missing. If null, the method returns null instead.</param>
    /// <param name="text">The stored text of a shared record, if a query has already read it.</param>
    [return: NotNullIfNotNull(nameof(create))]
    public T? Get<T>(DocumentKey key, Func<T>? create = null, string? text = null)
        where T : class
    {
        var document = _cache.GetValueOrDefault(key)?.Value;
        if (document != null && _used.Contains(document))
            return (T?)document.Value;

        UnwrittenMessages.WriteNow(key.Owner); // They contain documents that may change from now on.

        // An outdated document must be loaded again, and so must a released one that is no longer in memory.
        bool isOutdated = document is { IsStored: false };
        if (!isOutdated && document?.Value is { } value)
        {
            VerifyUnchanged(document, value);
            document.Hold(value);
        }
        else
        {
            var rows = text != null ? [(key.Name, text)] : _rows.Read(key);
            document = Load(key, create, rows);
            if (document == null)
                return null;
        }

        MarkAsUsed(document);
        return (T?)document.Value;
    }

    /// <summary>Reads or creates a document. Null if there is none and none can be created.</summary>
    static Document? Load<T>(DocumentKey key, Func<T>? create, List<(string Name, string Text)> rows)
        where T : class
    {
        if (rows.Count == 0)
        {
            var created = create?.Invoke();
            return created == null ? null : new(key, created);
        }

        var parts = rows.ConvertAll(row => Json.ReadOrNull<T>(row.Text) ?? throw new UnreadableDocumentException(key));
        var whole = DocumentRows.Join(parts);
        var document = new Document(key, whole) { LastFingerprint = Fingerprint.Compute(whole), IsStored = true };
        foreach (var (row, part) in rows.Zip(parts))
        {
            document.Rows[row.Name] = (Fingerprint.Compute(part), row.Text.Length);
            document.Size += row.Text.Length;
        }
        return document;
    }

    public void Remove(DocumentKey key)
    {
        RemoveFromCache(key);
        _rows.Delete(key);
    }

    /// <summary>
    /// Writes the changed records of one kind, so that the database's indexes include them. All queries call this
    /// themselves.
    /// </summary>
    public void FlushRecords(string kind)
    {
        foreach (var document in _used)
            if (document.Key.BelongsTo(kind))
                WriteChanges(document);
    }

    // ---- the end of a turn ----

    /// <summary>Saves all changes of the turn, for all players.</summary>
    public void Commit()
    {
        VerifyOthersUnchanged();
        foreach (var document in _used)
            WriteChanges(document);
        store.Commit();
        foreach (var document in _used)
            document.IsUncommitted = false;
        _used.Clear();
        EvictOldest();
    }

    public void Rollback()
    {
        store.Rollback();
        foreach (var document in _used)
        {
            bool wasChanged = document.IsUncommitted || Fingerprint.Compute(document.Value) != document.LastFingerprint;
            if (wasChanged)
                document.MarkAsOutdated();
        }
        _used.Clear();
    }

    /// <summary>Writes only those rows that differ from the database.</summary>
    void WriteChanges(Document document)
    {
        ulong fingerprint = Fingerprint.Compute(document.Value);
        if (document.IsStored && fingerprint == document.LastFingerprint)
            return;
        document.LastFingerprint = fingerprint;
        document.IsStored = true;
        document.IsUncommitted = true;

        var obsoleteRows = document.Rows.Keys.ToHashSet();
        // The value cannot be null, because a document that is used in this turn is not released.
        foreach (var (name, part) in DocumentRows.Split(document.Key.Name, document.Value!))
        {
            obsoleteRows.Remove(name);
            ulong partFingerprint = Fingerprint.Compute(part);
            if (document.Rows.GetValueOrDefault(name).Fingerprint != partFingerprint)
            {
                int rowSize = _rows.Write(document.Key with { Name = name }, part);
                document.Rows[name] = (partFingerprint, rowSize);
            }
        }
        foreach (string name in obsoleteRows)
        {
            document.Rows.Remove(name);
            _rows.DeleteRow(document.Key with { Name = name });
        }

        int size = document.Rows.Values.Sum(row => row.Size);
        if (size > MaxDocumentSize)
            throw new Refusal(Refusal.TooMuch);
        _size -= document.Size;
        document.Size = Document.Overhead + size;
        _size += document.Size;
    }

    // ---- between turns ----

    /// <summary>Removes documents from memory that other code has deleted or replaced in the database.</summary>
    public void Evict(Func<DocumentKey, bool> isDeleted) =>
        _cache.Keys.Where(isDeleted).ToList().ForEach(RemoveFromCache);

    /// <summary>
    /// Lets the garbage collector remove the documents of a player who has left, as soon as no code refers to them.
    /// Until then, they are still checked for changes outside a turn. Must not be called in a turn, which needs its
    /// documents.
    /// </summary>
    public void ReleasePlayerDocuments(int playerId)
    {
        foreach (var (key, place) in _cache)
            if (key.BelongsTo(playerId))
                place.Value.Release();
    }

    // ---- the cache ----

    /// <summary>Adds a document to those of this turn, and moves it to the front of the cache.</summary>
    void MarkAsUsed(Document document)
    {
        RemoveFromCache(document.Key);
        _cache[document.Key] = _lastUsed.AddFirst(document);
        _used.Add(document);
        _size += document.Size;
    }

    void RemoveFromCache(DocumentKey key)
    {
        if (!_cache.Remove(key, out var place))
            return;
        _lastUsed.Remove(place);
        _used.Remove(place.Value);
        _size -= place.Value.Size;
    }

    void EvictOldest()
    {
        while (_size > MaxCacheSize && _lastUsed.Last is { } oldest)
            RemoveFromCache(oldest.Value.Key);
    }

    /// <summary>Verifies that the last used documents are unchanged, apart from those that this turn uses.</summary>
    void VerifyOthersUnchanged()
    {
        int bytesLeft = MaxVerifiedSize;
        for (var node = _lastUsed.First; node != null && bytesLeft > Document.Overhead; node = node.Next)
        {
            var document = node.Value;
            // Read only once, because the garbage collector can remove the value of a released document at any time.
            var value = document.Value;
            if (value == null || document.Size > bytesLeft || _used.Contains(document))
                continue;

            VerifyUnchanged(document, value);
            bytesLeft -= document.Size;
        }
    }

    static void VerifyUnchanged(Document document, object value)
    {
        if (Fingerprint.Compute(value) == document.LastFingerprint)
            return;

        document.MarkAsOutdated();
        throw new InvalidOperationException(
            $"{document.Key} was changed outside a turn. Each turn must load it again."
        );
    }
}
