namespace Korvo.Battle.Messenger;

/// <summary>An entity of the snapshot before is gone; the flag says that a fight is on.</summary>
public sealed class RemoveEntityRemoteSignal(BattleEntity entity, bool isUpdate) : IBattleSignal
{
    public readonly BattleEntity Entity = entity;
    public readonly bool IsUpdate = isUpdate;
}
