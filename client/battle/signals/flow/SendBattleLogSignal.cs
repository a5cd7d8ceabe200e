namespace Korvo.Battle.Messenger;

using Korvo.Remote;

/// <summary>The result is complete, and can be sent to analytics.</summary>
public sealed class SendBattleLogSignal(BattleResultModel battleResultModel) : IBattleSignal
{
    public readonly BattleResultModel BattleResultModel = battleResultModel;
}
