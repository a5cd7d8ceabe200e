namespace Korvo.Remote.RemoteData;

/// <summary>Sent when the battle scene has loaded. The server sends no snapshots before that.</summary>
public sealed class BattleReady : IdFirstRequest;

public sealed class BattleLoaded : IdFirstRequest;

/// <summary>Sends an emoticon to the opponent.</summary>
public sealed class EmoticonModel : IdFirstRequest
{
    public string EmotionId;
}

/// <summary>Asks the server to run the battle at another speed: 1 is normal, and 0 pauses it.</summary>
public sealed class ChangeBattleSpeed(int newSpeed) : RemoteRequest
{
    public int Speed = newSpeed;
}

public sealed class BattleRewardResponceData : IdFirstRequest
{
    public string BattleID;
}
