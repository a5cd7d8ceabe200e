namespace Korvo.Game.Replay;

using Korvo.Core.DataProvider;

/// <summary>What the replay screens show.</summary>
[DataRoot("ReplayList")]
public sealed class ReplayList
{
    public List<BattleInviteCallbackReplay> Replays;

    public bool HasReplays => Replays is { Count: > 0 };
}
