/*
 * Chooses the event class by the record's runtime type, for each stored record whenever the list
 * is rebuilt. Records of no special type become plain ClientInGameEvent objects, so a new record
 * type needs its own case above the default.
 */
namespace Korvo.Game.InGameEvents;

/// <summary>Creates an event from a record, according to the record's type.</summary>
public sealed class InGameEventFactory(
    OfferInGameEvent.Factory offerFactory,
    DoubleOfferInGameEvent.Factory doubleOfferFactory,
    LegacyBattlePassInGameEvent.Factory battlePassFactory,
    ClientInGameEvent.Factory clientFactory
)
{
    public BaseInGameEvent Create(InGameEventDto record, bool isVisible) =>
        record switch
        {
            OfferSpecialEvent offer => offerFactory.Create(offer, isVisible),
            DoubleOfferSpecialEvent pair => doubleOfferFactory.Create(pair, isVisible),
            LegacyBattlePassSpecialEvent pass => battlePassFactory.Create(pass, isVisible),
            _ => clientFactory.Create(record, isVisible),
        };
}
