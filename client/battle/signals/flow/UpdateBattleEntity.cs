namespace Korvo.Battle.Messenger;

/// <summary>Updates an entity to a new snapshot. <see cref="IsNewRoundUpdate"/> is true when a fight starts.</summary>
public sealed class UpdateBattleEntity(BattleEntity entity, bool isNewRoundUpdate) : IBattleSignal
{
    public readonly BattleEntity Entity = entity;
    public readonly bool IsNewRoundUpdate = isNewRoundUpdate;
}
