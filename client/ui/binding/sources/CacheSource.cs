namespace Korvo.UI;

/// <summary>"Cache": what the player has picked, by cache name.</summary>
public sealed class CacheSource(CacheDataController cache) : DataSource<CacheDataController>(cache)
{
    public override object Object => Model.Data;
}
