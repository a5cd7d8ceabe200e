namespace Korvo.Game.Replay;

using Korvo.Core.DataProvider;

/// <summary>The battles that the player can watch again, for the screen that lists them.</summary>
[DataRoot("ReplayList")]
public sealed class ReplayList
{
    /// <summary>Null until the server has sent them.</summary>
    public List<BattleInviteCallbackReplay> Replays;

    public bool HasReplays => Replays is { Count: > 0 };
}
