namespace Korvo.Battle.Messenger;

/// <summary>Playback has skipped ahead, and this entity no longer exists.</summary>
public sealed class InstantKillBattleEntity(string entityId) : IBattleSignal
{
    public readonly string EntityId = entityId;
}
