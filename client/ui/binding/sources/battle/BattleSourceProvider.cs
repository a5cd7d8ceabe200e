namespace Korvo.UI;

using Korvo.Core.DataProvider;

/// <summary>Makes the models of a battle available to data paths while it runs.</summary>
public sealed class BattleSourceProvider(IDataProvider dataProvider, IDataProviderSource[] sources)
    : SceneSourceProvider(dataProvider, sources);
