namespace Korvo.Battle.Messenger;

/// <summary>
/// Asks for an entity of the present snapshot. The answer comes while the signal is raised: null if there is none.
/// </summary>
public sealed class GetEntityDataSignal(string id, Action<BattleEntity> entityData) : IBattleSignal
{
    public readonly string ID = id;

    public event Action<BattleEntity> EntityData = entityData;

    public void ExecuteEntityDataEvent(BattleEntity entity) => EntityData?.Invoke(entity);
}
