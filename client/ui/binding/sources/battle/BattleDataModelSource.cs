namespace Korvo.UI;

using Korvo.Battle.Model;
using Korvo.Core.DataProvider;

/// <summary>"BattleDataModel": the heroes of the opponent in a duel.</summary>
public sealed class BattleDataModelSource(BattleDataModel battleDataModel)
    : DataSource<BattleDataModel>(battleDataModel),
        IBattleProviderSource;
