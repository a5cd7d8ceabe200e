namespace Korvo.Game.Rewards;

using Korvo.Core.DataProvider;
using Korvo.Protocol;

/// <summary>The queue of what the player has won and is yet to be shown.</summary>
[DataRoot("RewardModel")]
public sealed class RewardModel
{
    readonly Queue<RewardData> _waiting = [];
    int _pauseRequestsCount;

    public IReadOnlyCollection<RewardData> Waiting => _waiting;
    public bool IsQueuePaused => _pauseRequestsCount > 0;

    public void AddRewards(BaseRewardContainer rewardContainer, string message, bool isNeedCreateFlyItems) =>
        _waiting.Enqueue(new(rewardContainer, message, isNeedCreateFlyItems));

    /// <summary>Shows nothing until everybody who has paused the queue lets it go on.</summary>
    public void TryPauseQueue() => _pauseRequestsCount++;
    public void TryContinueQueue() => _pauseRequestsCount = Math.Max(_pauseRequestsCount - 1, 0);
}

/// <summary>One reward with its caption, and whether its items fly to their counters afterwards.</summary>
public sealed record RewardData(BaseRewardContainer Container, string Message, bool IsNeedCreateFlyItems);
