namespace Korvo.UI;

using Korvo.Core.DataProvider;

/// <summary>Opens the result of a battle to data paths while the city shows it.</summary>
public sealed class CitySourceProvider(IDataProvider dataProvider, IDataProviderSource[] sources)
    : SceneSourceProvider(dataProvider, sources);
