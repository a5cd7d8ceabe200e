namespace Korvo.LocalServer;

using System.Diagnostics.CodeAnalysis;

/// <summary>
/// The stored records that are in memory. A turn fetches them and changes them in place; at its end all that differs is
/// written, or none of it. A change to one that the turn has not fetched, but kept from an earlier turn, fails the turn
/// instead of getting lost.
/// </summary>
sealed class Documents(Store store, JsonMemo memo)
{
    /// <summary>The last bound to whatever a rule lets a client store: room for some 17,000 items.</summary>
    const int Largest = 4 << 20;

    /// <summary>In bytes: room for a hundred players who have come far.</summary>
    const int MostInMemory = 32 << 20;

    /// <summary>In bytes: about what a document takes besides its text.</summary>
    const int Overhead = 512;

    /// <summary>In bytes: room for nearly all that one player has, but for hundreds of items.</summary>
    const int MostWatched = 64 << 10;

    readonly Dictionary<Shelf, LinkedListNode<Document>> _places = [];

    /// <summary>
    /// All that are in memory, the last used first. Whoever has kept one must not change it between turns. After each
    /// turn only the first ones are checked, so that a crowd makes nobody wait; the others when they are fetched again.
    /// </summary>
    readonly LinkedList<Document> _lastUsed = [];
    readonly HashSet<Document> _used = [];
    readonly MemoryStream _bytes = new();

    /// <summary>By player, the message that may still be written from his documents, by another thread.</summary>
    readonly Dictionary<object, WeakReference<Frame>> _readers = [];
    long _size;

    /// <param name="start">Makes the document if there is none yet; without it, the answer is null then.</param>
    /// <param name="text">What the file holds, for whoever has read it already.</param>
    [return: NotNullIfNotNull(nameof(start))]
    public T? Get<T>(Shelf shelf, Func<T>? start = null, string? text = null)
        where T : class
    {
        var document = _places.GetValueOrDefault(shelf)?.Value;
        if (document == null || !_used.Contains(document))
        {
            AwaitReader(shelf.Owner);
            if (document is { IsStored: true, Value: { } value })
            {
                Verify(document);
                document.Value = value;
            }
            else
                document = Load(shelf, start, text != null ? [(shelf.Name, text)] : Read(shelf));
            if (document == null)
                return null;
            PutFirst(document);
            _used.Add(document);
        }
        return (T?)document.Value;
    }

    /// <summary>Reads a document, or makes it; null if the file has none and none is made.</summary>
    static Document? Load<T>(Shelf shelf, Func<T>? start, List<(string Name, string Text)> rows)
        where T : class
    {
        if (rows.Count == 0)
            return start?.Invoke() is { } made ? new(shelf, made) : null;
        var parts = rows.ConvertAll(row => Json.ReadOrNull<T>(row.Text) ?? throw new UnreadableDocument(shelf));
        var whole = Rows.Join(parts);
        return new(shelf, whole)
        {
            Print = Fingerprint.Of(whole),
            IsStored = true,
            Rows = rows.Zip(parts)
                .ToDictionary(
                    row => row.First.Name,
                    row => (Print: Fingerprint.Of(row.Second), Size: row.First.Text.Length)
                ),
            Size = Overhead + rows.Sum(row => row.Text.Length),
        };
    }

    /// <summary>
    /// Lets a message be written from a player's documents after the turn. The next turn that fetches one of them, and
    /// may change it, waits until that is done.
    /// </summary>
    public void LetRead(int player, Frame message)
    {
        AwaitReader(player);
        _readers[player] = new(message);
    }

    /// <summary>A message that nobody holds any more has gone out.</summary>
    void AwaitReader(object owner)
    {
        if (_readers.Remove(owner, out var last) && last.TryGetTarget(out var message))
            _ = message.Text;
    }

    public void Remove(Shelf shelf)
    {
        Leave(shelf);
        Delete(shelf);
    }

    /// <summary>Lets go of documents that somebody else has taken out of the file, or replaced there.</summary>
    public void Forget(Func<Shelf, bool> hasGone) => _places.Keys.Where(hasGone).ToList().ForEach(Leave);

    /// <summary>
    /// For a player who has left: his documents leave the memory, except for any that some code has kept. Those are
    /// still watched, since nobody may change them outside a turn.
    /// </summary>
    public void LetGo(int player)
    {
        foreach (var (shelf, place) in _places)
            if (player.Equals(shelf.Owner))
                place.Value.LetGo();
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
        Watch();
        foreach (var document in _used)
            Write(document);
        store.Commit();
        foreach (var document in _used)
            document.IsWritten = false;
        _used.Clear();
        MakeRoom();
    }

    public void Undo()
    {
        store.Undo();
        foreach (var document in _used)
        {
            ulong print = Fingerprint.Of(document.Value);
            if (document.IsWritten || print != document.Print)
                Disown(document, print);
        }
        _used.Clear();
    }

    List<(string Name, string Text)> Read(Shelf shelf) =>
        store.AskAll(
            $"SELECT {shelf.Key}, CAST(body AS TEXT) FROM {shelf.Table} WHERE {shelf.Where} ORDER BY length({shelf.Key}), {shelf.Key}",
            row => (row.GetString(0), row.GetString(1)),
            shelf.Owner,
            shelf.Name
        );

    /// <summary>Writes the rows that are not as the file has them.</summary>
    void Write(Document document)
    {
        ulong print = Fingerprint.Of(document.Value);
        if (document.IsStored && print == document.Print)
            return;
        document.Print = print;
        document.IsStored = true;
        document.IsWritten = true;
        var gone = document.Rows.Keys.ToHashSet();
        // What a turn uses is held.
        foreach (var (name, part) in Rows.Of(document.Shelf.Name, document.Value!))
        {
            gone.Remove(name);
            ulong printOfPart = Fingerprint.Of(part);
            if (document.Rows.GetValueOrDefault(name).Print != printOfPart)
                document.Rows[name] = (printOfPart, Write(document.Shelf with { Name = name }, part));
        }
        foreach (string name in gone)
        {
            document.Rows.Remove(name);
            Delete(document.Shelf with { Name = name });
        }
        int size = document.Rows.Values.Sum(row => row.Size);
        if (size > Largest)
            throw new Refusal(Refusal.TooMuch);
        _size -= document.Size;
        document.Size = Overhead + size;
        _size += document.Size;
    }

    /// <returns>Its size in bytes.</returns>
    int Write(Shelf row, object part)
    {
        _bytes.SetLength(0);
        using (var text = new StreamWriter(_bytes, bufferSize: 8192, leaveOpen: true))
            Json.Write(part, text, memo);
        store.Change(
            $"INSERT OR REPLACE INTO {row.Table} VALUES (?1, ?2, CAST(?3 AS TEXT))",
            row.Owner,
            row.Name,
            _bytes.ToArray()
        );
        return (int)_bytes.Length;
    }

    void Delete(Shelf shelf) => store.Change($"DELETE FROM {shelf.Table} WHERE {shelf.Where}", shelf.Owner, shelf.Name);

    void PutFirst(Document document)
    {
        Leave(document.Shelf);
        _places[document.Shelf] = _lastUsed.AddFirst(document);
        _size += document.Size;
    }

    void Leave(Shelf shelf)
    {
        if (!_places.Remove(shelf, out var place))
            return;
        _lastUsed.Remove(place);
        _used.Remove(place.Value);
        _size -= place.Value.Size;
    }

    void MakeRoom()
    {
        while (_size > MostInMemory && _lastUsed.Last is { } oldest)
            Leave(oldest.Value.Shelf);
    }

    void Watch()
    {
        int left = MostWatched;
        for (var place = _lastUsed.First; place != null && left > Overhead; place = place.Next)
            if (place.Value.Size <= left && place.Value.Value != null && !_used.Contains(place.Value))
            {
                Verify(place.Value);
                left -= place.Value.Size;
            }
    }

    void Verify(Document document)
    {
        ulong print = Fingerprint.Of(document.Value);
        if (print == document.Print)
            return;
        Disown(document, print);
        throw new InvalidOperationException(
            $"{document.Shelf} was kept from an earlier turn and changed. Each turn must fetch it anew."
        );
    }

    /// <summary>It is no longer what the file holds. Whoever has kept it must not change it any more.</summary>
    static void Disown(Document document, ulong print)
    {
        document.IsStored = false;
        document.IsWritten = false;
        document.Print = print;
    }

    sealed class Document(Shelf shelf, object value)
    {
        object? _held = value;
        WeakReference? _last;

        public Shelf Shelf => shelf;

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

        public void LetGo()
        {
            _last = new(Value);
            _held = null;
        }
    }
}

/// <summary>
/// Where a document is kept: under the number of an account, or under the name of a kind of shared record.
/// </summary>
readonly record struct Shelf(object Owner, string Name)
{
    public string Table => Owner is int ? "documents" : "records";
    public string Key => Owner is int ? "name" : "id";

    /// <summary>All rows of a document: <see cref="Rows"/> puts a point and a number behind its name.</summary>
    public string Where => Owner is int ? "account = ?1 AND name BETWEEN ?2 AND ?2 || '.~'" : "kind = ?1 AND id = ?2";

    public override string ToString() =>
        Owner is int ? $"The document {Name} of player {Owner}" : $"The record {Owner} {Json.Write(Name)}";
}

/// <summary>What is stored makes no sense. It stays as it is, for somebody to mend.</summary>
sealed class UnreadableDocument(Shelf shelf) : Exception($"{shelf} cannot be read.");
