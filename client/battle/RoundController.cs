namespace Korvo.Battle;

using Korvo.Remote;

/// <summary>Knows which round of a battle is fought.</summary>
public sealed class RoundController(BattleInviteCallbackModel invite)
{
    /// <summary>The first is 0.</summary>
    public int CurrentRoundId { get; private set; } = invite.RoundNumber;
}
