namespace Korvo.Remote;

/// <summary>Says that the player now waits for an opponent.</summary>
public sealed class BattleQueueCallbackModel : RemoteModel
{
    /// <summary>When the search started.</summary>
    public string StartQueue = "";
}

public sealed class BattleInfoModel : RemoteModel;

public sealed class BattleDieModel : RemoteModel;

public sealed class BattleSpawnModel : RemoteModel;

public sealed class RunAutoBattleCallbackModel : RemoteModel;
