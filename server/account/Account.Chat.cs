namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal ChatRecord Talk => Get<ChatRecord>();
}

/// <summary>What the chat knows of a player.</summary>
public sealed class ChatRecord
{
    /// <summary>The code of the language in which he plays.</summary>
    public string Language;

    public bool IsModerator;

    /// <summary>He can read, but not write, until then.</summary>
    public DateTimeOffset SilencedUntil;

    /// <summary>Each message takes some time off this; see <see cref="ChatRequests"/>.</summary>
    public DateTimeOffset BusyUntil;

    /// <summary>The players with whom he has a channel of their own, the longest silent first.</summary>
    public List<int> Partners = [];
}
