namespace Korvo.Remote;

/// <summary>Sent when the player has joined the queue for a rated battle.</summary>
public sealed class BattleQueueCallbackModel : RemoteModel
{
    /// <summary>The start of the search, in Unix seconds.</summary>
    public string StartQueue = "";
}

public sealed class BattleInfoModel : RemoteModel;

public sealed class BattleDieModel : RemoteModel;

public sealed class BattleSpawnModel : RemoteModel;

public sealed class RunAutoBattleCallbackModel : RemoteModel;
