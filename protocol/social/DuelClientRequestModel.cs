namespace Korvo.Remote;

/// <summary>Proposes, cancels or accepts a duel. The event decides which.</summary>
public sealed class DuelClientRequestModel : IdFirstRequest
{
    public int FriendId;
    public string BattleId;
}

/// <summary>Sent to a player when he has proposed a duel, as a confirmation.</summary>
[Variant("DuelBattleInviteNotificationModel")]
public sealed class DuelBattleCallbackModel : RemoteModel
{
    public string BattleId = "";

    /// <summary>When the proposal expires, in Unix seconds.</summary>
    public long EndOfWaiting;
    public int FriendId;
}

/// <summary>Sent to the player who is challenged to a duel.</summary>
public sealed class DuelInviteNotification
{
    public string BattleId = "";
    public long EndOfWaiting;
    public int PlayerId;
    public int FriendId;
    public string FriendName;
    public int FriendLvl;
}

/// <summary>Sent when a proposed duel was cancelled, or has expired.</summary>
public sealed class CancelDuelBattleResponse
{
    public string BattleId = "";
    public int PlayerId;
}
