namespace Korvo.UI;

using Korvo.Battle.Model;
using Korvo.Core.DataProvider;

/// <summary>The data root "BattleDataModel": the heroes that the opponent may use in a duel.</summary>
public sealed class BattleDataModelSource(BattleDataModel battleDataModel)
    : DataSource<BattleDataModel>(battleDataModel),
        IBattleProviderSource;
