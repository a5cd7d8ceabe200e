namespace Korvo.Battle;

using Korvo.Battle.Interfaces;

/// <summary>The total health of each side of a battle.</summary>
public sealed class ArmyForceCalculatorSet(IArmyForceCalculator friend, IArmyForceCalculator enemy)
{
    public IArmyForceCalculator FriendArmyForceCalculator => friend;
    public IArmyForceCalculator EnemyArmyForceCalculator => enemy;
}
