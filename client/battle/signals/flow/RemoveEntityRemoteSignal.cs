namespace Korvo.Battle.Messenger;

/// <summary>An entity of the last snapshot no longer exists. <see cref="IsUpdate"/> is true during a fight.</summary>
public sealed class RemoveEntityRemoteSignal(BattleEntity entity, bool isUpdate) : IBattleSignal
{
    public readonly BattleEntity Entity = entity;
    public readonly bool IsUpdate = isUpdate;
}
