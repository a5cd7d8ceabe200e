namespace Korvo.Battle;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Rewards;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Pauses the queue of reward popups during a battle, because rewards arrive while the last hits are still being shown.
/// The queue continues when the player closes the result screen or opens the ladder chest there. If the player returns
/// to the town, the queue continues after the change of scenes, when the battle's container disposes this object.
/// </summary>
public sealed class BattleRewardsHold : IDisposable
{
    readonly CompositeDisposable _subscriptions = new();
    RewardModel _pausedQueue;

    /// <summary>Whether the town or another battle is loading.</summary>
    bool _isLeaving;

    public BattleRewardsHold(RewardModel rewardModel, UIMessenger uiMessenger)
    {
        _pausedQueue = rewardModel;
        rewardModel.TryPauseQueue();
        Subscribe(TRY_OPEN_CHEST_REWARD, Dispose); // The queue also shows what is in the chest.
        Subscribe(GameEvents.SCENE_LOAD_START, () => _isLeaving = true);
        // Waits a frame, because another handler of this message can begin a change of scenes.
        Subscribe(BATTLE_RESULT_CLOSE, () => Clock.NextFrame(OnResultClosed));

        void Subscribe(string message, Action handler) =>
            _subscriptions.Add(uiMessenger.Subscribe(message, _ => handler()));
    }

    void OnResultClosed()
    {
        if (!_isLeaving)
            Dispose();
    }

    public void Dispose()
    {
        _subscriptions.Dispose();
        _pausedQueue?.TryContinueQueue();
        _pausedQueue = null;
    }
}
