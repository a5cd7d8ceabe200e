namespace Korvo.LocalServer;

/// <summary>
/// The stored records that are in memory. A turn fetches them and changes them in place; at its end all that differs is
/// written, or none of it. A change to one that the turn has not fetched, but kept from an earlier turn, fails the turn
/// instead of getting lost.
/// </summary>
sealed class Documents(Store store, JsonMemo memo)
{
    /// <summary>The last bound to whatever a rule lets a client store: room for some 17,000 items.</summary>
    const int Largest = 4 << 20;
    const int MostDropped = 256;
    const int MostWatched = 64;

    readonly Dictionary<Shelf, Document> _loaded = [];
    readonly HashSet<Document> _used = [];

    /// <summary>
    /// The documents that were dropped most recently. Most are soon asked for again, since the neighbours never rest, and
    /// come back if they are still in memory. Whoever has kept one must not change it meanwhile: the last of them are
    /// checked after each turn, the others when they come back.
    /// </summary>
    readonly OrderedDictionary<Shelf, Dropped> _dropped = [];

    readonly MemoryStream _bytes = new();

    /// <param name="start">Makes the document if there is none yet; without it, the answer is null then.</param>
    /// <param name="text">What the file holds, for whoever has read it already.</param>
    public T Get<T>(Shelf shelf, Func<T> start = null, string text = null)
        where T : class
    {
        if (!_loaded.TryGetValue(shelf, out var document))
        {
            document = Recall(shelf) ?? Load(shelf, start, text ?? Read(shelf));
            if (document == null)
                return null;
            _loaded[shelf] = document;
        }
        else if (!_used.Contains(document))
            Verify(document);
        _used.Add(document);
        return (T)document.Value;
    }

    /// <summary>Brings back one that was dropped; null if it has left the memory, or is not what the file holds.</summary>
    Document Recall(Shelf shelf)
    {
        if (!_dropped.TryGetValue(shelf, out var dropped) || !dropped.IsStored || dropped.Value.Target is not { } value)
            return null;
        _dropped.Remove(shelf);
        var document = new Document(shelf, value) { Saved = dropped.Print };
        Verify(document);
        return document;
    }

    /// <summary>Reads a document, or makes it; null if the file has none and none is made.</summary>
    static Document Load<T>(Shelf shelf, Func<T> start, string text)
        where T : class
    {
        if (text == null)
            return start?.Invoke() is { } made ? new(shelf, made) : null;
        var stored = Json.ReadOrNull<T>(text) ?? throw new UnreadableDocument(shelf);
        return new(shelf, stored) { Saved = Fingerprint.Of(stored) };
    }

    public void Remove(Shelf shelf)
    {
        if (_loaded.Remove(shelf, out var document))
            _used.Remove(document);
        _dropped.Remove(shelf);
        store.Change($"DELETE FROM {shelf.Table} WHERE {shelf.Where}", shelf.Owner, shelf.Name);
    }

    /// <summary>Lets go of documents that somebody else has taken out of the file, or replaced there.</summary>
    public void Forget(Func<Shelf, bool> hasGone)
    {
        foreach (var shelf in _loaded.Keys.Concat(_dropped.Keys).Where(hasGone).ToList())
        {
            _loaded.Remove(shelf);
            _dropped.Remove(shelf);
        }
    }

    /// <summary>
    /// Writes what has changed so far in the records of one kind, so that its indexes know of it; nobody has to
    /// remember to say what that is.
    /// </summary>
    public void Flush(string kind)
    {
        foreach (var document in _used)
            if (kind.Equals(document.Shelf.Owner))
                Write(document);
    }

    /// <summary>Keeps all that the turn has changed, whoever it belongs to.</summary>
    public void Commit()
    {
        VerifyUnused();
        foreach (var document in _used)
            Write(document);
        store.Commit();
        foreach (var document in _used)
            document.IsWritten = false;
        _used.Clear();
    }

    public void Undo()
    {
        store.Undo();
        foreach (var document in _used)
            if (document.IsWritten || Fingerprint.Of(document.Value) != document.Saved)
                Drop(document);
        _used.Clear();
    }

    /// <summary>Between turns only the documents of those who play stay in memory.</summary>
    public void KeepOnly(Func<int, bool> isPlaying)
    {
        foreach (var document in _loaded.Values)
            if (!_used.Contains(document) && !(document.Shelf.Owner is int player && isPlaying(player)))
                Drop(document, isStored: true);
    }

    string Read(Shelf shelf) =>
        store.Ask($"SELECT CAST(body AS TEXT) FROM {shelf.Table} WHERE {shelf.Where}", shelf.Owner, shelf.Name)
        as string;

    void Write(Document document)
    {
        ulong print = Fingerprint.Of(document.Value);
        if (print == document.Saved)
            return;
        _bytes.SetLength(0);
        using (var text = new StreamWriter(_bytes, bufferSize: 8192, leaveOpen: true))
            Json.Write(document.Value, text, memo);
        if (_bytes.Length > Largest)
            throw new Refusal(Refusal.TooMuch);
        var shelf = document.Shelf;
        document.Saved = print;
        document.IsWritten = true;
        store.Change(
            $"INSERT OR REPLACE INTO {shelf.Table} VALUES (?1, ?2, CAST(?3 AS TEXT))",
            shelf.Owner,
            shelf.Name,
            _bytes.ToArray()
        );
    }

    /// <param name="isStored">The file holds the document as it was when it was last saved or read.</param>
    void Drop(Document document, bool isStored = false)
    {
        _loaded.Remove(document.Shelf);
        _dropped.Remove(document.Shelf);
        if (_dropped.Count == MostDropped)
            _dropped.RemoveAt(0);
        ulong print = isStored ? document.Saved.Value : Fingerprint.Of(document.Value);
        _dropped.Add(document.Shelf, new(new(document.Value), print, isStored));
    }

    void VerifyUnused()
    {
        foreach (var document in _loaded.Values)
            if (!_used.Contains(document))
                Verify(document);
        int firstWatched = Math.Max(0, _dropped.Count - MostWatched);
        for (int i = _dropped.Count - 1; i >= firstWatched; i--)
        {
            var (shelf, dropped) = _dropped.GetAt(i);
            object kept = dropped.Value.Target;
            if (kept != null && Fingerprint.Of(kept) == dropped.Print)
                continue;
            _dropped.RemoveAt(i);
            if (kept != null)
                throw KeptTooLong(shelf);
        }
    }

    void Verify(Document document)
    {
        if (Fingerprint.Of(document.Value) == document.Saved)
            return;
        Drop(document);
        throw KeptTooLong(document.Shelf);
    }

    static InvalidOperationException KeptTooLong(Shelf shelf) =>
        new($"{shelf} was kept from an earlier turn and changed. Each turn must fetch it anew.");

    sealed class Document(Shelf shelf, object value)
    {
        public Shelf Shelf => shelf;
        public object Value => value;

        /// <summary>The fingerprint of what the file holds; null while it holds nothing.</summary>
        public ulong? Saved;

        /// <summary>It was written by the turn that is running, which may still be undone.</summary>
        public bool IsWritten;
    }

    /// <param name="Print">The fingerprint that the value must keep from now on.</param>
    readonly record struct Dropped(WeakReference Value, ulong Print, bool IsStored);
}

/// <summary>
/// Where a document is kept: under the number of an account, or under the name of a kind of shared record.
/// </summary>
readonly record struct Shelf(object Owner, string Name)
{
    public string Table => Owner is int ? "documents" : "records";
    public string Where => Owner is int ? "account = ?1 AND name = ?2" : "kind = ?1 AND id = ?2";

    public override string ToString() =>
        Owner is int ? $"The document {Name} of player {Owner}" : $"The record {Owner} {Json.Write(Name)}";
}

/// <summary>What is stored makes no sense. It stays as it is, for somebody to mend.</summary>
sealed class UnreadableDocument(Shelf shelf) : Exception($"{shelf} cannot be read.");
