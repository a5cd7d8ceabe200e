namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Selects an element, or clears the selection if it is selected already. A double click always selects.
/// </summary>
public sealed class CacheItemOrCleanDataView : CacheItemDataView
{
    protected override void UpdateCache(string cacheName, object newObjectData)
    {
        if (string.IsNullOrEmpty(cacheName))
            return;

        // A double click always selects the element.
        bool clearsSelection =
            newObjectData != null
            && !UiInput.IsDoubleClick
            && ReferenceEquals(_cacheDataController.GetData<object>(cacheName), newObjectData);
        base.UpdateCache(cacheName, clearsSelection ? null : newObjectData);
    }
}
