namespace Korvo.LocalServer;

/// <summary>
/// A message on its way to a client. A large one is written only when it goes out, while others are served already.
/// </summary>
public sealed class OutgoingMessage
{
    /// <summary>In characters: as much as the state of a player takes who has come far.</summary>
    const int TypicalSize = 64 << 10;

    readonly Lazy<string> _text;

    public OutgoingMessage(Func<string> write)
    {
        _text = new(write);
        Size = TypicalSize;
    }

    OutgoingMessage(string text)
    {
        _text = new(text);
        Size = text.Length;
    }

    public static implicit operator OutgoingMessage(string text) => new(text);

    public string Text => _text.Value;
    public bool IsSerialized => _text.IsValueCreated;

    /// <summary>In characters; an estimate for one that is written later.</summary>
    public int Size { get; }
}
