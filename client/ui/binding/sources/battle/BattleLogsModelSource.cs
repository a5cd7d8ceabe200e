namespace Korvo.UI;

using Korvo.Battle.Model;
using Korvo.Core.DataProvider;

/// <summary>The data root "BattleLogsModel": the statistics of each round of the current battle.</summary>
public sealed class BattleLogsModelSource(BattleLogsModel battleLogsModel)
    : DataSource<BattleLogsModel>(battleLogsModel),
        IBattleProviderSource;
