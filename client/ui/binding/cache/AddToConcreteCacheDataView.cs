namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Stores the selected element in the cache entry that the template names. The cache entry of the list is not used.
/// </summary>
public sealed class AddToConcreteCacheDataView : CacheItemDataView
{
    [Authored("cache"), RefersTo(CacheDataController.NameKind)]
    string _concreteCacheName;

    protected override string CacheName => _concreteCacheName;
}
