namespace Korvo.Social;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;

/// <summary>Updates the state of duels with another player: a DUEL_STATE constant in <see cref="UIConst"/>.</summary>
static class DuelStates
{
    public static void OnDuelCreated(this SpecialReactiveProperty<string> state, DuelCreated signal, int playerId)
    {
        var duel = signal.DuelData;
        if (duel.FriendId == playerId)
        {
            // The state belongs to the other player: he is invited, or he has proposed the duel.
            state.Value = duel.IsMyInitiate ? UIConst.DUEL_STATE_INVITE : UIConst.DUEL_STATE_INITIATOR;
        }
        else if (state.Value == UIConst.DUEL_STATE_AVAILABLE)
            state.Value = UIConst.DUEL_STATE_BUSY;
    }

    public static void End(this SpecialReactiveProperty<string> state)
    {
        if (state.Value != UIConst.DUEL_STATE_NOT_AVAILABLE)
            state.Value = UIConst.DUEL_STATE_AVAILABLE;
    }
}
