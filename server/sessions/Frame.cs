namespace Korvo.LocalServer;

/// <summary>
/// A message on its way to a client. A large one is written only when it goes out, while others are served already.
/// </summary>
public sealed class Frame
{
    /// <summary>In characters: as much as the state of a player takes who has come far.</summary>
    const int Usual = 64 << 10;

    readonly Lazy<string> _text;

    public Frame(Func<string> write)
    {
        _text = new(write);
        Size = Usual;
    }

    Frame(string text)
    {
        _text = new(text);
        Size = text.Length;
    }

    public static implicit operator Frame(string text) => new(text);

    public string Text => _text.Value;
    public bool IsWritten => _text.IsValueCreated;

    /// <summary>In characters; an estimate for one that is written later.</summary>
    public int Size { get; }
}
