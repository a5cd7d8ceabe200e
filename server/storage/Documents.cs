namespace Korvo.LocalServer;

using System.Diagnostics.CodeAnalysis;

/// <summary>
/// The stored records that are in memory. A turn fetches them and changes them in place; at its end all that differs is
/// written, or none of it. A change to one that the turn has not fetched, but kept from an earlier turn, fails the turn
/// instead of getting lost.
/// </summary>
sealed class Documents(Store store, JsonCache memo)
{
    /// <summary>The last bound to whatever a rule lets a client store: room for some 17,000 items.</summary>
    const int MaxDocumentSize = 4 << 20;

    /// <summary>In bytes: room for a hundred players who have come far.</summary>
    const int MaxCacheSize = 32 << 20;

    /// <summary>In bytes: about what a document takes besides its text.</summary>
    const int Overhead = 512;

    /// <summary>In bytes: room for nearly all that one player has, but for hundreds of items.</summary>
    const int MaxVerifiedSize = 64 << 10;

    readonly Dictionary<DocumentKey, LinkedListNode<Document>> _cache = [];

    /// <summary>
    /// All that are in memory, the last used first. Whoever has kept one must not change it between turns. After each
    /// turn only the first ones are checked, so that a crowd makes nobody wait; the others when they are fetched again.
    /// </summary>
    readonly LinkedList<Document> _lastUsed = [];
    readonly HashSet<Document> _used = [];
    readonly MemoryStream _bytes = new();

    /// <summary>By player, the message that may still be written from his documents, by another thread.</summary>
    readonly Dictionary<object, WeakReference<OutgoingMessage>> _readers = [];
    long _size;

    /// <param name="start">Makes the document if there is none yet; without it, the answer is null then.</param>
    /// <param name="text">What the file holds, for whoever has read it already.</param>
    [return: NotNullIfNotNull(nameof(start))]
    public T? Get<T>(DocumentKey key, Func<T>? start = null, string? text = null)
        where T : class
    {
        var document = _cache.GetValueOrDefault(key)?.Value;
        if (document == null || !_used.Contains(document))
        {
            WaitForReader(key.Owner);
            if (document is { IsStored: true, Value: { } value })
            {
                VerifyUnchanged(document);
                document.Value = value;
            }
            else
                document = Load(key, start, text != null ? [(key.Name, text)] : ReadRows(key));
            if (document == null)
                return null;
            MoveToFront(document);
            _used.Add(document);
        }
        return (T?)document.Value;
    }

    /// <summary>Reads a document, or makes it; null if the file has none and none is made.</summary>
    static Document? Load<T>(DocumentKey key, Func<T>? start, List<(string Name, string Text)> rows)
        where T : class
    {
        if (rows.Count == 0)
            return start?.Invoke() is { } made ? new(key, made) : null;
        var parts = rows.ConvertAll(row => Json.ReadOrNull<T>(row.Text) ?? throw new UnreadableDocumentException(key));
        var whole = DocumentRows.Join(parts);
        return new(key, whole)
        {
            Print = Fingerprint.Compute(whole),
            IsStored = true,
            Rows = rows.Zip(parts)
                .ToDictionary(
                    row => row.First.Name,
                    row => (Print: Fingerprint.Compute(row.Second), Size: row.First.Text.Length)
                ),
            Size = Overhead + rows.Sum(row => row.Text.Length),
        };
    }

    /// <summary>
    /// Lets a message be written from a player's documents after the turn. The next turn that fetches one of them, and
    /// may change it, waits until that is done.
    /// </summary>
    public void RegisterReader(int player, OutgoingMessage message)
    {
        WaitForReader(player);
        _readers[player] = new(message);
    }

    /// <summary>A message that nobody holds any more has gone out.</summary>
    void WaitForReader(object owner)
    {
        if (_readers.Remove(owner, out var last) && last.TryGetTarget(out var message))
            _ = message.Text;
    }

    public void Remove(DocumentKey key)
    {
        RemoveFromCache(key);
        Delete(key);
    }

    /// <summary>Lets go of documents that somebody else has taken out of the file, or replaced there.</summary>
    public void Evict(Func<DocumentKey, bool> hasGone) => _cache.Keys.Where(hasGone).ToList().ForEach(RemoveFromCache);

    /// <summary>
    /// For a player who has left: his documents leave the memory, except for any that some code has kept. Those are
    /// still watched, since nobody may change them outside a turn.
    /// </summary>
    public void ReleasePlayer(int player)
    {
        foreach (var (key, place) in _cache)
            if (player.Equals(key.Owner))
                place.Value.Release();
    }

    /// <summary>
    /// Writes what has changed so far in the records of one kind, so that its indexes know of it; nobody has to
    /// remember to say what that is.
    /// </summary>
    public void Flush(string kind)
    {
        foreach (var document in _used)
            if (kind.Equals(document.Key.Owner))
                WriteChanges(document);
    }

    /// <summary>Keeps all that the turn has changed, whoever it belongs to.</summary>
    public void Commit()
    {
        VerifyUnused();
        foreach (var document in _used)
            WriteChanges(document);
        store.Commit();
        foreach (var document in _used)
            document.IsWritten = false;
        _used.Clear();
        EvictOldest();
    }

    public void Rollback()
    {
        store.Rollback();
        foreach (var document in _used)
        {
            ulong print = Fingerprint.Compute(document.Value);
            if (document.IsWritten || print != document.Print)
                Detach(document, print);
        }
        _used.Clear();
    }

    List<(string Name, string Text)> ReadRows(DocumentKey key) =>
        store.Query(
            $"SELECT {key.KeyColumn}, CAST(body AS TEXT) FROM {key.Table} WHERE {key.Condition} ORDER BY length({key.KeyColumn}), {key.KeyColumn}",
            row => (row.GetString(0), row.GetString(1)),
            key.Owner,
            key.Name
        );

    /// <summary>Writes the rows that are not as the file has them.</summary>
    void WriteChanges(Document document)
    {
        ulong print = Fingerprint.Compute(document.Value);
        if (document.IsStored && print == document.Print)
            return;
        document.Print = print;
        document.IsStored = true;
        document.IsWritten = true;
        var gone = document.Rows.Keys.ToHashSet();
        // What a turn uses is held.
        foreach (var (name, part) in DocumentRows.Split(document.Key.Name, document.Value!))
        {
            gone.Remove(name);
            ulong printOfPart = Fingerprint.Compute(part);
            if (document.Rows.GetValueOrDefault(name).Print != printOfPart)
                document.Rows[name] = (printOfPart, WriteRow(document.Key with { Name = name }, part));
        }
        foreach (string name in gone)
        {
            document.Rows.Remove(name);
            Delete(document.Key with { Name = name });
        }
        int size = document.Rows.Values.Sum(row => row.Size);
        if (size > MaxDocumentSize)
            throw new Refusal(Refusal.TooMuch);
        _size -= document.Size;
        document.Size = Overhead + size;
        _size += document.Size;
    }

    /// <returns>Its size in bytes.</returns>
    int WriteRow(DocumentKey row, object part)
    {
        _bytes.SetLength(0);
        using (var text = new StreamWriter(_bytes, bufferSize: 8192, leaveOpen: true))
            Json.Write(part, text, memo);
        store.Execute(
            $"INSERT OR REPLACE INTO {row.Table} VALUES (?1, ?2, CAST(?3 AS TEXT))",
            row.Owner,
            row.Name,
            _bytes.ToArray()
        );
        return (int)_bytes.Length;
    }

    void Delete(DocumentKey key) =>
        store.Execute($"DELETE FROM {key.Table} WHERE {key.Condition}", key.Owner, key.Name);

    void MoveToFront(Document document)
    {
        RemoveFromCache(document.Key);
        _cache[document.Key] = _lastUsed.AddFirst(document);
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

    void VerifyUnused()
    {
        int left = MaxVerifiedSize;
        for (var place = _lastUsed.First; place != null && left > Overhead; place = place.Next)
            if (place.Value.Size <= left && place.Value.Value != null && !_used.Contains(place.Value))
            {
                VerifyUnchanged(place.Value);
                left -= place.Value.Size;
            }
    }

    void VerifyUnchanged(Document document)
    {
        ulong print = Fingerprint.Compute(document.Value);
        if (print == document.Print)
            return;
        Detach(document, print);
        throw new InvalidOperationException(
            $"{document.Key} was kept from an earlier turn and changed. Each turn must fetch it anew."
        );
    }

    /// <summary>It is no longer what the file holds. Whoever has kept it must not change it any more.</summary>
    static void Detach(Document document, ulong print)
    {
        document.IsStored = false;
        document.IsWritten = false;
        document.Print = print;
    }

    sealed class Document(DocumentKey key, object value)
    {
        object? _held = value;
        WeakReference? _last;

        public DocumentKey Key => key;

        /// <summary>Null when it was let go and has left the memory.</summary>
        public object? Value
        {
            get => _held ?? _last?.Target;
            set => _held = value;
        }

        /// <summary>The fingerprint that the value must keep between turns.</summary>
        public ulong Print;

        /// <summary>The file holds the value as it was when the fingerprint was taken.</summary>
        public bool IsStored;

        /// <summary>It was written by the turn that is running, which may still be undone.</summary>
        public bool IsWritten;

        /// <summary>What the file holds of it, by the names of its rows.</summary>
        public Dictionary<string, (ulong Print, int Size)> Rows = [];

        /// <summary>In bytes, about.</summary>
        public int Size = Overhead;

        public void Release()
        {
            _last = new(Value);
            _held = null;
        }
    }
}

/// <summary>
/// Where a document is kept: under the number of an account, or under the name of a kind of shared record.
/// </summary>
readonly record struct DocumentKey(object Owner, string Name)
{
    public string Table => Owner is int ? "documents" : "records";
    public string KeyColumn => Owner is int ? "name" : "id";

    /// <summary>All rows of a document: <see cref="DocumentRows"/> puts a point and a number behind its name.</summary>
    public string Condition =>
        Owner is int ? "account = ?1 AND name BETWEEN ?2 AND ?2 || '.~'" : "kind = ?1 AND id = ?2";

    public override string ToString() =>
        Owner is int ? $"The document {Name} of player {Owner}" : $"The record {Owner} {Json.Write(Name)}";
}

/// <summary>What is stored makes no sense. It stays as it is, for somebody to mend.</summary>
sealed class UnreadableDocumentException(DocumentKey key) : Exception($"{key} cannot be read.");
