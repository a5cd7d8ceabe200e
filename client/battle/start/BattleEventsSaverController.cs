namespace Korvo.Battle;

using Korvo.Remote;

/// <summary>Keeps what the meta server tells of a battle before its scene is ready to take it.</summary>
public sealed class BattleEventsSaverController
{
    public BattleInviteCallbackModel BattleNewRound { get; private set; }

    public void SetNewRound(BattleInviteCallbackModel invite) => BattleNewRound = invite;

    public void ClearNewRound() => BattleNewRound = null;

    public void ClearAllEvents() => ClearNewRound();
}
