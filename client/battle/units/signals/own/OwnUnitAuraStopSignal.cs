namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>An aura of the unit has ended, or the unit has died.</summary>
public sealed class OwnUnitAuraStopSignal(BattleEntityAura battleAura, string targetId) : IUnitSignal
{
    public readonly BattleEntityAura BattleAura = battleAura;
    public readonly string TargetId = targetId;
}
