namespace Korvo.UI;

/// <summary>"Cache": what the player has picked, by cache name.</summary>
public sealed class CacheSource(CacheDataController cache) : DataSource<CacheDataController>(cache)
{
    readonly List<DataCache> _entries = cache.Data;
    public override object Object => _entries;
}
