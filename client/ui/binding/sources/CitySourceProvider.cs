namespace Korvo.UI;

using Korvo.Core.DataProvider;

/// <summary>Makes the result of the last battle available to data paths while the city shows it.</summary>
public sealed class CitySourceProvider(IDataProvider dataProvider, IDataProviderSource[] sources)
    : SceneSourceProvider(dataProvider, sources);
