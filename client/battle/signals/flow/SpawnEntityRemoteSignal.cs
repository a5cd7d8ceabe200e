namespace Korvo.Battle.Messenger;

/// <summary>An entity that was not in the snapshot before.</summary>
public sealed class SpawnEntityRemoteSignal(BattleEntity entity) : IBattleSignal
{
    public readonly BattleEntity Entity = entity;
}
