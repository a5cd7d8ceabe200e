namespace Korvo.Protocol;

/// <summary>The limits for a player's friends.</summary>
public sealed class FriendTables
{
    /// <summary>The maximum numbers of friends, of requests without an answer, and of blocked players.</summary>
    public int Friends,
        Requests,
        Blocked;

    public int SecondsToAnswerDuel;
}
