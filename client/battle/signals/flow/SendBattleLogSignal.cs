namespace Korvo.Battle.Messenger;

using Korvo.Remote;

/// <summary>The result is complete, and may be reported.</summary>
public sealed class SendBattleLogSignal(BattleResultModel battleResultModel) : IBattleSignal
{
    public readonly BattleResultModel BattleResultModel = battleResultModel;
}
