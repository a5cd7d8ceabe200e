namespace Korvo.Battle.Messenger;

/// <summary>One entity of the snapshot being applied; the flag is set for the first step of a fight.</summary>
public sealed class UpdateBattleEntity(BattleEntity entity, bool isNewRoundUpdate) : IBattleSignal
{
    public readonly BattleEntity Entity = entity;
    public readonly bool IsNewRoundUpdate = isNewRoundUpdate;
}
