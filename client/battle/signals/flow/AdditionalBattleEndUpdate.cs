namespace Korvo.Battle.Messenger;

using Korvo.Remote;

/// <summary>The result has arrived; each kind of battle adds what its screens need.</summary>
public sealed class AdditionalBattleEndUpdate(BattleResultModel battleResultModel) : IBattleSignal
{
    public readonly BattleResultModel BattleResultModel = battleResultModel;
}
