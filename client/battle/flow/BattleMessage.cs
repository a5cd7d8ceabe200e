namespace Korvo.Battle;

using Korvo.Remote;

/// <summary>A message in the playback queue: a snapshot with its private part, a new round, or the result.</summary>
public sealed class BattleMessage
{
    public BattleUpdateModel BattleUpdate;
    public BattleInviteCallbackModel NewRound;
    public BattleResultModel BattleResult;
    public BattlePrivateModel BattlePrivate;

    /// <summary>True if earlier snapshots were skipped. All units then jump to the state in this one.</summary>
    public bool UpdateIsFullRefresh;
}
