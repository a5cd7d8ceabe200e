namespace Korvo.Battle.Messenger;

using Korvo.Remote;

/// <summary>
/// A snapshot has been applied to all entities; the flag says that it belongs to another round than the one before.
/// </summary>
public sealed class UpdateBattleModelSignal(BattleUpdateModel battleUpdate, bool isNewRoundUpdate) : IBattleSignal
{
    public readonly BattleUpdateModel BattleUpdate = battleUpdate;
    public readonly bool IsNewRoundUpdate = isNewRoundUpdate;
}
