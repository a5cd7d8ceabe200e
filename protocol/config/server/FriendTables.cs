namespace Korvo.Protocol;

/// <summary>How many others a player can have around him.</summary>
public sealed class FriendTables
{
    /// <summary>Requests are counted as long as they wait for an answer.</summary>
    public int Friends,
        Requests,
        Blocked;

    public int SecondsToAnswerDuel;
}
