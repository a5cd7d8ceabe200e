namespace Korvo.LocalServer;

/// <summary>A document or shared record in memory. <see cref="Documents"/> moves it from one state to the next.</summary>
/// <remarks>
/// <para>In use: from the first access in a turn until its end. Only now, it may change.</para>
/// <para>Uncommitted: written to the database, but this can still be undone.</para>
/// <para>Idle: between turns. Its fingerprint shows whether it was changed all the same.</para>
/// <para>Outdated: changed by a turn that was undone, or while it was idle. The next access loads it again.</para>
/// <para>Released: its player has left. It stays in memory only as long as other code refers to it.</para>
/// </remarks>
sealed class Document(DocumentKey key, object value)
{
    /// <summary>In bytes: what a document needs in memory besides its text, roughly.</summary>
    public const int Overhead = 512;

    object? _held = value;
    WeakReference? _released;

    public DocumentKey Key => key;

    /// <summary>Null if the document was released and is no longer in memory.</summary>
    public object? Value => _held ?? _released?.Target;

    /// <summary>The fingerprint of the value at the end of the last turn, or when it was written in this one.</summary>
    public ulong LastFingerprint;

    /// <summary>Whether the database contains this state. False for a new or outdated document.</summary>
    public bool IsStored;

    /// <summary>Whether the current turn has written the document. This can still be undone.</summary>
    public bool IsUncommitted;

    /// <summary>The rows in the database, by name.</summary>
    public Dictionary<string, (ulong Fingerprint, int Size)> Rows = [];

    /// <summary>In bytes, roughly.</summary>
    public int Size = Overhead;

    /// <summary>Keeps the value in memory again, if it was released.</summary>
    public void Hold(object value) => _held = value;

    /// <summary>Keeps only a weak reference to the value.</summary>
    public void Release()
    {
        _released = new(Value);
        _held = null;
    }

    public void MarkAsOutdated()
    {
        IsStored = false;
        IsUncommitted = false;
        // Without this, the next turn would find the same change again and fail, too.
        LastFingerprint = Fingerprint.Compute(Value);
    }
}
