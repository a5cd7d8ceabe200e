namespace Korvo.Battle.Messenger;

/// <summary>
/// Requests an entity of the current snapshot. The callback runs while the signal is raised, with null if there is no
/// such entity.
/// </summary>
public sealed class GetEntityDataSignal(string id, Action<BattleEntity> entityData) : IBattleSignal
{
    public readonly string ID = id;

    public event Action<BattleEntity> EntityData = entityData;

    public void ExecuteEntityDataEvent(BattleEntity entity) => EntityData?.Invoke(entity);
}
