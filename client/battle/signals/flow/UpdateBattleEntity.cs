namespace Korvo.Battle.Messenger;

/// <summary>An entity of the snapshot that is being applied. The flag is true for the first step of a fight.</summary>
public sealed class UpdateBattleEntity(BattleEntity entity, bool isNewRoundUpdate) : IBattleSignal
{
    public readonly BattleEntity Entity = entity;
    public readonly bool IsNewRoundUpdate = isNewRoundUpdate;
}
