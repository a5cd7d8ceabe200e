namespace Korvo.UI;

/// <summary>Picks an element, and lets go of it when it is clicked again.</summary>
public sealed class CacheItemOrCleanDataView : CacheItemDataView
{
    protected override void UpdateCache(string cacheName, object newObjectData)
    {
        if (string.IsNullOrEmpty(cacheName))
            return;
        if (newObjectData != null && ReferenceEquals(_cacheDataController.GetData<object>(cacheName), newObjectData))
            newObjectData = null;
        base.UpdateCache(cacheName, newObjectData);
    }
}
