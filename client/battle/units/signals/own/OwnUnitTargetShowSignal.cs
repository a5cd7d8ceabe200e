namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>Somebody has chosen the unit as his target.</summary>
public sealed class OwnUnitTargetShowSignal(string fromId, string targetRole) : IUnitSignal
{
    public readonly string FromId = fromId;
    public readonly string TargetRole = targetRole;
}
