namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>Somebody no longer has the unit as his target.</summary>
public sealed class OwnUnitTargetHideSignal(string fromId, string targetRole) : IUnitSignal
{
    public readonly string FromId = fromId;
    public readonly string TargetRole = targetRole;
}
