/*
 * Carries a battle status to the subscribers of the messenger.
 */
namespace Korvo.Battle.Messenger;

using Korvo.Const.Battle;

public sealed class BattleStatusSignal(BattleStatus battleStatus) : IBattleSignal
{
    public readonly BattleStatus BattleStatus = battleStatus;
}
