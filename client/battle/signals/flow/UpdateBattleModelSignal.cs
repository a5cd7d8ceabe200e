namespace Korvo.Battle.Messenger;

using Korvo.Remote;

/// <summary>
/// A snapshot has been applied to all entities. <see cref="IsNewRoundUpdate"/> is true for the first one of a round.
/// </summary>
public sealed class UpdateBattleModelSignal(BattleUpdateModel battleUpdate, bool isNewRoundUpdate) : IBattleSignal
{
    public readonly BattleUpdateModel BattleUpdate = battleUpdate;
    public readonly bool IsNewRoundUpdate = isNewRoundUpdate;
}
