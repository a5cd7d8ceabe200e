namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Stores the selected element in the cache entry that the template names, instead of the one of the list.
/// </summary>
public sealed class AddToConcreteCacheDataView : CacheItemDataView
{
    [Authored("cache"), RefersTo(CacheDataController.NameKind)]
    string _concreteCacheName;

    protected override string CacheName => _concreteCacheName;
}
