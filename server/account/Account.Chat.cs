namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal ChatRecord Chat => Get<ChatRecord>(name: "Talk");

    /// <summary>The code of the player's language.</summary>
    public string Language => Chat.Language ?? "en_EN";
}

/// <summary>The chat settings and restrictions of a player.</summary>
public sealed class ChatRecord
{
    /// <summary>The code of the player's language; null if his client has not sent a supported one.</summary>
    public string? Language;

    public bool IsModerator;

    /// <summary>The end of a mute. Until then the player can read, but not write.</summary>
    public DateTimeOffset SilencedUntil;

    /// <summary>Each message moves this time ahead. If it is too far ahead, the player must wait to write.</summary>
    public DateTimeOffset BusyUntil;

    /// <summary>The players with whom this player has a private channel. The latest one is last.</summary>
    public List<int> Partners = [];
}
