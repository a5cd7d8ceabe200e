namespace Korvo.Battle.BattleUnit;

/// <summary>A hero, a monster or a tower in a battle.</summary>
public interface IBattleUnit : IServerBattleEntity
{
    string Uid { get; }
}
