namespace Korvo.Battle.Messenger;

/// <summary>The playback has skipped ahead, and this entity is gone by then.</summary>
public sealed class InstantKillBattleEntity(string entityId) : IBattleSignal
{
    public readonly string EntityId = entityId;
}
