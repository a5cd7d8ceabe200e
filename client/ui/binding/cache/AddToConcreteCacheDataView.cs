namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Stores what was picked under a name of its own, not under that of the list.</summary>
public sealed class AddToConcreteCacheDataView : CacheItemDataView
{
    [Authored("cache"), Names(CacheDataController.NameKind)]
    string _concreteCacheName;

    protected override string CacheName => _concreteCacheName;
}
