namespace Korvo.Battle.Messenger;

using Korvo.Remote;

/// <summary>
/// A snapshot has been applied to all entities. The flag is true if it belongs to another round than the previous one.
/// </summary>
public sealed class UpdateBattleModelSignal(BattleUpdateModel battleUpdate, bool isNewRoundUpdate) : IBattleSignal
{
    public readonly BattleUpdateModel BattleUpdate = battleUpdate;
    public readonly bool IsNewRoundUpdate = isNewRoundUpdate;
}
