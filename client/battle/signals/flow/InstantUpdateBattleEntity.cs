namespace Korvo.Battle.Messenger;

/// <summary>Playback has skipped ahead, and the entity jumps to this state.</summary>
public sealed class InstantUpdateBattleEntity(BattleEntity entity) : IBattleSignal
{
    public readonly BattleEntity Entity = entity;
}
