namespace Korvo.Battle;

using Korvo.Remote;

/// <summary>Stores a new round that the server sends before the scene of the battle is ready.</summary>
public sealed class BattleEventsSaverController
{
    public BattleInviteCallbackModel BattleNewRound { get; private set; }

    public void SetNewRound(BattleInviteCallbackModel invite) => BattleNewRound = invite;

    public void ClearNewRound() => BattleNewRound = null;

    public void ClearAllEvents() => ClearNewRound();
}
