namespace Korvo.Game.Replay;

/// <summary>What the replay screens show.</summary>
public sealed class ReplayList
{
    public List<BattleInviteCallbackReplay> Replays;
}
