namespace Korvo.UI;

using Korvo.Core.DataProvider;

/// <summary>
/// Adds the data sources that exist only during a battle, or while its result is shown, and removes them when their
/// container is disposed.
/// </summary>
public abstract class SceneSourceProvider : IDisposable
{
    readonly IDataProvider _dataProvider;
    readonly List<IDataProviderSource> _sources = [];

    protected SceneSourceProvider(IDataProvider dataProvider, IDataProviderSource[] sources)
    {
        _dataProvider = dataProvider;
        foreach (var source in sources)
        {
            // The project's container has already added the others.
            if (source is not IBattleProviderSource)
                continue;
            _sources.Add(source);
            dataProvider.AddSource(source);
        }
    }

    public void Dispose()
    {
        foreach (var source in _sources)
            _dataProvider.RemoveSource(source.SourceName);
        _sources.Clear();
    }
}
