namespace Korvo.Battle.Interfaces;

using Korvo.Battle.BattleUnit;
using Korvo.Core;

/// <summary>The total health of one side of a battle.</summary>
public interface IArmyForceCalculator
{
    [Unused]
    SpecialReactiveProperty<int> MaxArmyForce { get; }

    [Unused]
    SpecialReactiveProperty<int> CurrentArmyForce { get; }

    /// <summary>From 0 to 1.</summary>
    SpecialReactiveProperty<float> ArmyForcePercent { get; }

    void RegisterUnit(IBattleUnit unit);
    void UnregisterUnit(IBattleUnit unit);
}
