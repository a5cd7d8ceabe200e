namespace Korvo.Battle.BattleUnit;

/// <summary>Something on the field of which the battle's server tells.</summary>
public interface IServerBattleEntity
{
    [Unused]
    BattleEntity Entity { get; }
}
