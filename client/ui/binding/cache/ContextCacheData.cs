/*
 * Holds the declarations read from JSON and builds from them the lookup by entry name that
 * CacheDataController checks values against. The lookup stays empty until CalculateTypes runs,
 * which needs the list to be filled first.
 */
namespace Korvo.UI;

using Korvo.Logging;
using Newtonsoft.Json;

/// <summary>The declared classes of all entries of the UI cache.</summary>
public sealed class ContextCacheData
{
    const string Unknown = "Unknown";

    public List<ContextCacheElementData> UsedCacheList = [];

    [JsonIgnore]
    public Dictionary<string, Type> CacheTypes = [];

    public void CalculateTypes()
    {
        foreach (var element in UsedCacheList)
        {
            // Such an entry stays out of CacheTypes, so CheckCacheType returns false for it.
            if (element.Type == Unknown)
                continue;
            element.TypeInstance = ModelTypes.Find(element.Type);
            // If a name is declared twice, the first type found wins.
            if (element.TypeInstance != null)
                CacheTypes.TryAdd(element.CacheName, element.TypeInstance);
            else
                VantorLog.LogError(
                    LogCategory.DATA_VIEW,
                    $"Can't create Cache type: {element.CacheName} {element.Type}"
                );
        }
    }

    [Unused]
    public Type GetCacheType(string cacheName) => UsedCacheList.Find(e => e.CacheName == cacheName)?.TypeInstance;
}
