namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal ChatRecord Talk => Get<ChatRecord>();

    /// <summary>The code of the language in which he plays.</summary>
    public string Language => Talk.Language ?? "en_EN";
}

/// <summary>What the chat knows of a player.</summary>
public sealed class ChatRecord
{
    /// <summary>The code of the language in which he plays; null if he has never said it.</summary>
    public string? Language;

    public bool IsModerator;

    /// <summary>Until when the player can read, but not write.</summary>
    public DateTimeOffset SilencedUntil;

    /// <summary>Until when his last messages keep him busy; see <see cref="ChatRequests"/>.</summary>
    public DateTimeOffset BusyUntil;

    /// <summary>The players with whom he has a channel of their own, the longest silent first.</summary>
    public List<int> Partners = [];
}
