namespace Korvo.Remote.RemoteData;

/// <summary>
/// Asks for a battle of a mission, a tower floor or a labyrinth cell. The battle itself comes as an invitation.
/// </summary>
public class TryBattleStartData : IdFirstRequest
{
    public string MissionId;

    /// <summary>For developers: a battle with debug data.</summary>
    public bool Debug;

    /// <summary>For developers: a battle that goes on step by step.</summary>
    public bool Step;
}

/// <summary>Asks to join the queue for rated battles against other players.</summary>
public sealed class TryPvPBattleStartData : TryBattleStartData;

/// <summary>Asks for a mission to be fought without the player.</summary>
public sealed class TryAutoBattleStartData : IdFirstRequest
{
    public string MissionId;
}

/// <summary>Asks for a battle against the clan's boss.</summary>
public sealed class TryBossBattleStartData : IdFirstRequest
{
    public bool Debug;
    public bool Step;
}
