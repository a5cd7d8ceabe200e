namespace Korvo.UI;

using Korvo.Battle.Model;
using Korvo.Core.DataProvider;

/// <summary>"BattleLogsModel": what each round of the running battle has brought.</summary>
public sealed class BattleLogsModelSource(BattleLogsModel battleLogsModel)
    : DataSource<BattleLogsModel>(battleLogsModel),
        IBattleProviderSource;
