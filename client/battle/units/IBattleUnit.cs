namespace Korvo.Battle.BattleUnit;

using Korvo.Core;

/// <summary>A hero, a monster or a tower in a battle.</summary>
public interface IBattleUnit : IServerBattleEntity
{
    string Uid { get; }
    SpecialReactiveProperty<int> Health { get; }
    SpecialReactiveProperty<int> MaxHealth { get; }
}
