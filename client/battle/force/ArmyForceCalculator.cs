namespace Korvo.Battle;

using Korvo.Battle.BattleUnit;
using Korvo.Battle.Interfaces;
using Korvo.Core;

/// <summary>Adds up the force of the units on one side of a battle. The force of a unit is its health.</summary>
public sealed class ArmyForceCalculator : IArmyForceCalculator
{
    readonly Dictionary<IBattleUnit, int> _forceContributions = [];
    readonly Dictionary<IBattleUnit, int> _maxForceContributions = [];
    readonly Dictionary<IBattleUnit, IDisposable[]> _subscriptions = [];

    public SpecialReactiveProperty<int> MaxArmyForce { get; } = new(0);
    public SpecialReactiveProperty<int> CurrentArmyForce { get; } = new(0);

    /// <summary>From 0 to 1.</summary>
    public SpecialReactiveProperty<float> ArmyForcePercent { get; } = new(0);

    public void RegisterUnit(IBattleUnit unit)
    {
        if (_subscriptions.ContainsKey(unit))
            return;
        _subscriptions[unit] =
        [
            unit.MaxHealth.Subscribe(_ => ApplyMaxForceContribution(unit)),
            unit.Health.Subscribe(_ => ApplyForceContribution(unit)),
        ];
    }

    public void UnregisterUnit(IBattleUnit unit)
    {
        if (_subscriptions.Remove(unit, out var subscriptions))
            Array.ForEach(subscriptions, subscription => subscription.Dispose());
        if (_forceContributions.Remove(unit, out int force))
            CurrentArmyForce.Value -= force;
        if (_maxForceContributions.Remove(unit, out int maxForce))
            MaxArmyForce.Value -= maxForce;
        UpdateArmyForcePercent();
    }

    /// <summary>Updates the unit's share. Not needed for registered units, whose shares follow their health.</summary>
    public void ApplyForceContribution(IBattleUnit unit) =>
        Apply(CurrentArmyForce, _forceContributions, unit, CalcUnitForce(unit));

    public void ApplyMaxForceContribution(IBattleUnit unit) =>
        Apply(MaxArmyForce, _maxForceContributions, unit, CalcUnitMaxForce(unit));

    public void UpdateArmyForcePercent() =>
        ArmyForcePercent.Value = (float)CurrentArmyForce.Value / Math.Max(MaxArmyForce.Value, 1);

    public static int CalcUnitForce(IBattleUnit unit) => ToForce(unit.Health.Value);

    public static int CalcUnitMaxForce(IBattleUnit unit) => ToForce(unit.MaxHealth.Value);

    /// <summary>The force has single precision, so health of more than 16 million is rounded.</summary>
    static int ToForce(int health) => (int)(float)health;

    void Apply(
        SpecialReactiveProperty<int> total,
        Dictionary<IBattleUnit, int> contributions,
        IBattleUnit unit,
        int value
    )
    {
        total.Value += value - contributions.GetValueOrDefault(unit);
        contributions[unit] = value;
        UpdateArmyForcePercent();
    }
}
