namespace Korvo.Battle;

using Korvo.Remote;

/// <summary>One thing to show: a step with its private part, a new round, or the result.</summary>
public sealed class BattleMessage
{
    public BattleUpdateModel BattleUpdate;
    public BattleInviteCallbackModel NewRound;
    public BattleResultModel BattleResult;
    public BattlePrivateModel BattlePrivate;

    /// <summary>True if steps before this one were skipped.</summary>
    public bool UpdateIsFullRefresh;
}
