namespace Korvo.Battle.BattleUnit;

/// <summary>An entity on the field that the battle server controls.</summary>
public interface IServerBattleEntity
{
    [Unused]
    BattleEntity Entity { get; }
}
