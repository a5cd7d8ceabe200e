namespace Korvo.UI;

using Korvo.Core.DataProvider;

/// <summary>Opens the models of a battle to data paths while it runs.</summary>
public sealed class BattleSourceProvider(IDataProvider dataProvider, IDataProviderSource[] sources)
    : SceneSourceProvider(dataProvider, sources);
