namespace Korvo.UI;

/// <summary>Stores the object of the list element, even if this view is bound to a part of it.</summary>
[Unused]
public sealed class InternalPurchaseItemBoostsCacheItemDataView : CacheItemDataView
{
    public override void PushToCache() => UpdateCache(CacheName, _subDataVM?.Object);
}
