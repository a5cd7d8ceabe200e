namespace Korvo.UI;

/// <summary>The data root "Cache": the entries of the UI cache, by name.</summary>
public sealed class CacheSource(CacheDataController cache) : DataSource<CacheDataController>(cache)
{
    public override object Object => Model.Data;
}
