namespace Korvo.Battle.Messenger;

using Korvo.Remote;

/// <summary>The result has arrived. Subscribers now add the data for their type of battle.</summary>
public sealed class AdditionalBattleEndUpdate(BattleResultModel battleResultModel) : IBattleSignal
{
    public readonly BattleResultModel BattleResultModel = battleResultModel;
}
