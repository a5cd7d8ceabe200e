namespace Korvo.Battle.Messenger;

/// <summary>An entity of the previous snapshot no longer exists. The flag is true during a fight.</summary>
public sealed class RemoveEntityRemoteSignal(BattleEntity entity, bool isUpdate) : IBattleSignal
{
    public readonly BattleEntity Entity = entity;
    public readonly bool IsUpdate = isUpdate;
}
