namespace Korvo.UI;

using System.Runtime.Serialization;
using Korvo.Logging;

/// <summary>A data name and the path to its value; for a list, also the data names of its elements.</summary>
public sealed class Data
{
    const string CacheMarker = "Cache.";

    public string Name;
    public string Path;

    [Unused]
    public bool IsCached;

    /// <summary>
    /// The cache entry that stores the element that the player selects; empty if elements cannot be selected.
    /// </summary>
    public string CacheName;

    [Unused]
    public string Comment;
    public List<Data> SubData = [];

    public Dictionary<string, Data> SubDataMap { get; } = [];

    /// <summary>
    /// True if the path reads an entry of the UI cache, so that the value changes when that entry is written.
    /// </summary>
    public bool IsNeedSubscribeOnCacheUpdate { get; private set; }
    public string CacheUpdateName { get; private set; }

    [OnDeserialized]
    void Complete(StreamingContext _)
    {
        // The path "Cache.NewSelectedItem.Data.Uid" reads the entry "NewSelectedItem".
        int cache = Path?.LastIndexOf(CacheMarker, StringComparison.Ordinal) ?? -1;
        int from = cache + CacheMarker.Length;
        int to = cache < 0 ? -1 : Path.IndexOf('.', from);
        if (to >= 0)
        {
            IsNeedSubscribeOnCacheUpdate = true;
            CacheUpdateName = Path[from..to];
        }

        foreach (var entry in SubData)
            if (entry.Name != null && !SubDataMap.TryAdd(entry.Name, entry))
                EngineConsole.Write($"Dublicate SUBDATA ERROR {entry.Name} path: {entry.Path}");
    }
}
