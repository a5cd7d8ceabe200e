/*
 * Stores the selected element through the base class, then looks for a shop offer whose VisualId
 * equals the event's EventId and writes it to a second cache entry.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.InGameEvents;
using Korvo.Game.Shop;
using static Korvo.Const.UIConst;

/// <summary>Selects an event and, if the shop has one for it, its offer.</summary>
public sealed class CacheOfferDataView : CacheItemDataView
{
    ShopStorage _shopStorage;

    [Inject]
    void Construct(ShopStorage shopStorage) => _shopStorage = shopStorage;

    protected override void UpdateCache(string cacheName, object newObjectData)
    {
        base.UpdateCache(cacheName, newObjectData);
        if (newObjectData is not BaseInGameEvent selectedEvent)
            return;

        // Without a match, SELECTED_SHOP_OFFER keeps whatever an earlier selection stored there.
        var offer = _shopStorage.Offers.Find(x => x.VisualId == selectedEvent.EventId);
        if (offer != null)
            _cacheDataController.AddCacheData(SELECTED_SHOP_OFFER, offer);
    }
}
