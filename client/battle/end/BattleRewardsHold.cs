namespace Korvo.Battle;

using Korvo.Core;
using Korvo.Game.Rewards;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The server tells of what was won while the last blows are still being shown. The queue of rewards therefore waits
/// from the start of a battle until its result has been left, or its chest opened.
/// </summary>
public sealed class BattleRewardsHold : IDisposable
{
    readonly CompositeDisposable _subscriptions = new();
    RewardModel _heldQueue;

    public BattleRewardsHold(RewardModel rewardModel, UIMessenger uiMessenger)
    {
        _heldQueue = rewardModel;
        rewardModel.TryPauseQueue();
        foreach (string message in (string[])[BATTLE_RESULT_CLOSE, REWARDS_COLLECTED, TRY_OPEN_CHEST_REWARD])
            _subscriptions.Add(uiMessenger.Subscribe(message, _ => Dispose()));
    }

    public void Dispose()
    {
        _subscriptions.Dispose();
        _heldQueue?.TryContinueQueue();
        _heldQueue = null;
    }
}
