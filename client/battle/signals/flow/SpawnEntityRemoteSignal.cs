namespace Korvo.Battle.Messenger;

/// <summary>An entity has appeared that was not in the previous snapshot.</summary>
public sealed class SpawnEntityRemoteSignal(BattleEntity entity) : IBattleSignal
{
    public readonly BattleEntity Entity = entity;
}
