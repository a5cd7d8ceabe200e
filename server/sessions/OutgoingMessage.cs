namespace Korvo.LocalServer;

/// <summary>A message to a client. Large ones are serialized only when sent, so that others need not wait.</summary>
public sealed class OutgoingMessage
{
    /// <summary>In characters: the state of a player late in the game.</summary>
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

    /// <summary>Serializes the message now. If another thread is already doing that, waits for it.</summary>
    public void Serialize() => _ = Text;

    /// <summary>In characters. Estimated for a message that is not serialized yet.</summary>
    public int Size { get; }
}
