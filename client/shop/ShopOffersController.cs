/*
 * Keeps the events in InGameEventsStorage in step with the offers in ShopStorage. Each OnUpdated
 * runs two passes, one for single offers and one for pairs, and each pass compares the offers with
 * the ids that it added before. Nothing happens until Initialize subscribes, and Dispose ends the
 * subscription.
 */
namespace Korvo.Game.Shop;

using Korvo.Engine;
using Korvo.Game.InGameEvents;

/// <summary>
/// Creates an event for each offer in the shop, because events have a shortcut and a popup. When an offer is removed,
/// its event is removed, too.
/// </summary>
public sealed class ShopOffersController(ShopStorage shopStorage, InGameEventsStorage inGameEventsStorage)
    : IInitializable,
        IDisposable
{
    readonly List<string> _currentOffers = [];
    readonly List<string> _currentDoubleOffers = [];

    public void Initialize() => shopStorage.OnUpdated += ShopStorageUpdated;

    public void Dispose() => shopStorage.OnUpdated -= ShopStorageUpdated;

    void ShopStorageUpdated()
    {
        // ShopStorage.Offers also contains the two halves of a pair, so they are filtered out here
        // and only the pair gets an event.
        UpdateEvents(
            _currentOffers,
            shopStorage.Offers.Where(offer => !offer.IsDoubleOfferItem),
            offer =>
            {
                var record = (OfferSpecialEvent)offer;
                offer.InitStartOfferTime(record.StartDate);
                return record;
            }
        );
        UpdateEvents(
            _currentDoubleOffers,
            shopStorage.DoubleOffers,
            pair =>
            {
                var record = (DoubleOfferSpecialEvent)pair;
                pair.InitStartOfferTime(record.StartDate);
                return record;
            }
        );
    }

    void UpdateEvents<T>(List<string> currentIds, IEnumerable<T> offers, Func<T, InGameEventDto> convert)
    {
        // An id counts as ended until its offer turns up. With ids [a, b] and offers b and c, a is
        // removed and [b, c] remains. The copy lets currentIds change in both loops.
        var endedIds = currentIds.ToList();
        foreach (var record in offers.ToList().Select(convert))
        {
            inGameEventsStorage.UpdateCustomEvent(record);
            endedIds.Remove(record.EventId);
            if (!currentIds.Contains(record.EventId))
                currentIds.Add(record.EventId);
        }

        foreach (string id in endedIds)
        {
            inGameEventsStorage.RemoveCustomEvent(id);
            currentIds.Remove(id);
        }
    }
}
