namespace Korvo.Game.Rewards;

using Korvo.Core.DataProvider;
using Korvo.Protocol;

/// <summary>The queue of what the player has won and is yet to be shown.</summary>
[DataRoot("RewardModel")]
public sealed class RewardModel
{
    int _pauseRequestsCount;

    public bool IsQueuePaused => _pauseRequestsCount > 0;

    /// <summary>Shows nothing until everybody who has paused the queue lets it go on.</summary>
    public void TryPauseQueue() => _pauseRequestsCount++;
    public void TryContinueQueue() => _pauseRequestsCount = Math.Max(_pauseRequestsCount - 1, 0);
}
