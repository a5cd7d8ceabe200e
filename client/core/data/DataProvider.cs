namespace Korvo.Core.DataProvider;

/// <summary>The data sources with which data paths can start, by their names.</summary>
public sealed class DataProvider : IDataProvider
{
    readonly Dictionary<string, IDataProviderSource> _sources = [];
    readonly Dictionary<string, (string Source, string Path)> _splitCahce = [];

    public DataProvider(IDataProviderSource[] sources)
    {
        foreach (var source in sources)
            if (source != null)
                AddSource(source);
    }

    /// <exception cref="ArgumentException">A source with this name already exists.</exception>
    public void AddSource(IDataProviderSource source) => _sources.Add(source.SourceName.ToLowerInvariant(), source);

    public void RemoveSource(string sourceName) => _sources.Remove(sourceName.ToLowerInvariant());

    /// <summary>
    /// Returns the value at the end of the path. Returns null if the source, a member or a key does not exist, or if
    /// the value is null.
    /// </summary>
    public object GetData(string dataPath)
    {
        var (name, rest) = Split(dataPath);
        return _sources.TryGetValue(name, out var source) ? DataParserService.GetData(source.Object, rest) : null;
    }

    /// <exception cref="KeyNotFoundException">There is no source with this name.</exception>
    /// <exception cref="InvalidCastException">The value cannot be converted to this type.</exception>
    public T GetData<T>(string dataPath)
    {
        var (name, rest) = Split(dataPath);
        if (!_sources.TryGetValue(name, out var source))
            throw new KeyNotFoundException($"\"{dataPath}\": there is no source \"{name}\"");
        return DataParserService.GetData<T>(source.Object, rest);
    }

    public object GetDataFromSource(object source, string dataPath) => DataParserService.GetData(source, dataPath);

    public T GetDataFromSource<T>(object source, string dataPath) => DataParserService.GetData<T>(source, dataPath);

    public string DescribeProblem(string dataPath)
    {
        var (name, rest) = Split(dataPath);
        return _sources.TryGetValue(name, out var source)
            ? DataParserService.DescribeProblem(source.Object, rest)
            : $"there is no source \"{name}\"";
    }

    public bool IsInvalidPath(string dataPath)
    {
        // An unknown source is no mistake in the path: it may be added later, when a battle starts.
        var (name, rest) = Split(dataPath);
        return _sources.TryGetValue(name, out var source) && DataParserService.IsInvalidPath(source.Object, rest);
    }

    /// <summary>
    /// Splits a path at the first dot, into the name of the source and the rest. Without a dot, both are the whole
    /// path, which then means a member with the name of its source.
    /// </summary>
    (string Source, string Path) Split(string dataPath)
    {
        if (_splitCahce.TryGetValue(dataPath, out var parts))
            return parts;
        int dot = dataPath.IndexOf(DataParserService.PATH_SEPARATOR);
        string source = dot < 0 ? dataPath : dataPath[..dot];
        parts = (source.ToLowerInvariant(), dataPath[(dot + 1)..]);
        _splitCahce.Add(dataPath, parts);
        return parts;
    }
}
