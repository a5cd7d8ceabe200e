namespace Korvo.UI;

/// <summary>
/// Lists the data names that a view reads, so that it can update when the cache entries behind them are written.
/// </summary>
public interface ICacheUpdatable
{
    [Unused]
    List<string> GetUsedDataNames();
}
