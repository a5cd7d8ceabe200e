namespace Korvo.Battle;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Rewards;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Holds the queue of rewards during a battle, because the server announces them while the last blows are still being
/// shown. The queue continues when the player leaves the result or opens the ladder's chest there. If the result leads
/// to the town, it continues when the town has loaded.
/// </summary>
public sealed class BattleRewardsHold : IDisposable
{
    readonly CompositeDisposable _subscriptions = new();
    RewardModel _heldQueue;
    bool _isOnWayToTown;

    public BattleRewardsHold(RewardModel rewardModel, UIMessenger uiMessenger)
    {
        _heldQueue = rewardModel;
        rewardModel.TryPauseQueue();
        On(TRY_OPEN_CHEST_REWARD, Dispose);
        On(GameEvents.SCENE_LOAD_START, () => _isOnWayToTown = true);
        On(BATTLE_RESULT_CLOSE, () => Clock.Next(LeaveResult));

        void On(string message, Action handler) => _subscriptions.Add(uiMessenger.Subscribe(message, _ => handler()));
    }

    void LeaveResult()
    {
        if (!_isOnWayToTown)
            Dispose();
    }

    public void Dispose()
    {
        _subscriptions.Dispose();
        _heldQueue?.TryContinueQueue();
        _heldQueue = null;
    }
}
