namespace Korvo.UI;

/// <summary>Tells which data names a view reads, so that it follows the cache entries behind them.</summary>
public interface ICacheUpdatable
{
    [Unused]
    List<string> GetUsedDataNames();
}
