namespace Korvo.Remote.RemoteData;

/// <summary>Requests a battle for a mission, tower floor or labyrinth cell. An invitation to it follows.</summary>
public class TryBattleStartData : IdFirstRequest
{
    public string MissionId;

    /// <summary>For developers: adds debug data to the snapshots, and lets the player move and kill any unit.</summary>
    public bool Debug;

    /// <summary>For developers: the fight waits for a battle_next_step after each snapshot.</summary>
    public bool Step;
}

/// <summary>Joins the queue for rated battles against other players.</summary>
public sealed class TryPvPBattleStartData : TryBattleStartData;

/// <summary>Requests an automatic battle for a mission. The server sends only its result.</summary>
public sealed class TryAutoBattleStartData : IdFirstRequest
{
    public string MissionId;
}

/// <summary>Requests a battle against the clan's boss.</summary>
public sealed class TryBossBattleStartData : IdFirstRequest
{
    public bool Debug;
    public bool Step;
}
