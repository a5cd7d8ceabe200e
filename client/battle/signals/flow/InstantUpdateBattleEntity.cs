namespace Korvo.Battle.Messenger;

/// <summary>The playback has skipped ahead: the entity jumps to this state.</summary>
public sealed class InstantUpdateBattleEntity(BattleEntity entity) : IBattleSignal
{
    public readonly BattleEntity Entity = entity;
}
