namespace Korvo.UI;

/// <summary>Stores the whole element of its list, even if it is bound to a part of it.</summary>
[Unused]
public sealed class InternalPurchaseItemBoostsCacheItemDataView : CacheItemDataView
{
    public override void PushToCache() => UpdateCache(CacheName, _subDataVM?.Object);
}
