namespace Korvo.Battle.Messenger;

using Korvo.Const.Battle;

/// <summary>The battle has come to another stage.</summary>
public sealed class BattleStatusSignal(BattleStatus battleStatus) : IBattleSignal
{
    public readonly BattleStatus BattleStatus = battleStatus;
}
