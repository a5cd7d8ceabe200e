namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Picks an element, and lets go of it when it is clicked again; a double click only picks it.</summary>
public sealed class CacheItemOrCleanDataView : CacheItemDataView
{
    protected override void UpdateCache(string cacheName, object newObjectData)
    {
        if (string.IsNullOrEmpty(cacheName))
            return;
        if (
            newObjectData != null
            && !UiInput.IsDoubleClick
            && ReferenceEquals(_cacheDataController.GetData<object>(cacheName), newObjectData)
        )
            newObjectData = null;
        base.UpdateCache(cacheName, newObjectData);
    }
}
