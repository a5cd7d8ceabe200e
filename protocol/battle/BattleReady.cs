namespace Korvo.Remote.RemoteData;

/// <summary>Says that the player has placed the heroes.</summary>
public sealed class BattleReady : IdFirstRequest;

public sealed class BattleLoaded : IdFirstRequest;

/// <summary>Shows an emoticon to the opponent.</summary>
public sealed class EmoticonModel : IdFirstRequest
{
    public string EmotionId;
}

/// <summary>Asks the server to run the battle slower or faster.</summary>
public sealed class ChangeBattleSpeed(int newSpeed) : RemoteRequest
{
    public int Speed = newSpeed;
}

public sealed class BattleRewardResponceData : IdFirstRequest
{
    public string BattleID;
}
