namespace Korvo.Remote;

/// <summary>Proposes, takes back or joins a duel with a friend.</summary>
public sealed class DuelClientRequestModel : IdFirstRequest
{
    public int FriendId;
    public string BattleId;
}

/// <summary>Tells both sides that a duel has been proposed.</summary>
[Variant("DuelBattleInviteNotificationModel")]
public sealed class DuelBattleCallbackModel : RemoteModel
{
    public string BattleId = "";

    /// <summary>Unix seconds at which the offer lapses.</summary>
    public long EndOfWaiting;
    public int FriendId;
}

public sealed class DuelInviteNotification
{
    public string BattleId = "";
    public long EndOfWaiting;
    public int PlayerId;
    public int FriendId;
    public string FriendName;
    public int FriendLvl;
}

public sealed class CancelDuelBattleResponse
{
    public string BattleId = "";
    public int PlayerId;
}
