namespace Korvo.LocalServer;

/// <summary>
/// Messages that another thread may still have to write from a player's documents. The next turn could change these
/// documents, so the message is written before that turn gets them.
/// </summary>
sealed class UnwrittenMessages
{
    /// <summary>The last message of each player. It is no longer in memory if it was sent.</summary>
    readonly Dictionary<object, WeakReference<OutgoingMessage>> _messages = [];

    /// <summary>Must be called after the turn in which the message was created.</summary>
    public void Add(int playerId, OutgoingMessage message)
    {
        WriteNow(playerId);
        _messages[playerId] = new(message);
    }

    /// <summary>Writes the message of this player, if it was not sent yet.</summary>
    public void WriteNow(object playerId)
    {
        if (_messages.Remove(playerId, out var last) && last.TryGetTarget(out var message))
            message.Serialize();
    }
}
