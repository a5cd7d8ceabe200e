namespace Korvo.UI;

using Korvo.Battle.Model;
using Korvo.Core.DataProvider;

/// <summary>The state of the running battle.</summary>
public sealed class BattleSource(RemoteBattleModel battleModel)
    : DataSource<RemoteBattleModel>(battleModel),
        IBattleProviderSource;
