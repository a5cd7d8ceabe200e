namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>Another unit has stopped targeting this one.</summary>
public sealed class OwnUnitTargetHideSignal(string fromId, string targetRole) : IUnitSignal
{
    public readonly string FromId = fromId;
    public readonly string TargetRole = targetRole;
}
