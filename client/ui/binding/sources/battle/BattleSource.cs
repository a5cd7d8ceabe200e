namespace Korvo.UI;

using Korvo.Battle.Model;
using Korvo.Core.DataProvider;

/// <summary>The data root "Battle": the state of the current battle.</summary>
public sealed class BattleSource(RemoteBattleModel battleModel)
    : DataSource<RemoteBattleModel>(battleModel),
        IBattleProviderSource;
