namespace Korvo.Game.InGameEvents;

using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Tools;

/// <summary>
/// What the shop offers in the shape of an event, which gives it a shortcut and a popup. The client makes it.
/// </summary>
public abstract class BaseOfferSpecialEvent : InGameEventDto
{
    public string OfferUuiD;
    public int StartCounter;
    public int AllowAutoOpenCount;
    public int ForceAutoOpenCount;
}

/// <summary>One offer in the shape of an event.</summary>
public sealed class OfferSpecialEvent : BaseOfferSpecialEvent
{
    public static explicit operator OfferSpecialEvent(OfferStorePurchaseItem offer) =>
        new()
        {
            EventId = offer.VisualId,
            VisualId = offer.VisualId,
            OfferUuiD = offer.Uid,
            SortOrder = offer.SortOrder,
            StartDate = TimeTools.GetPlainUnixTime(),
            FinishDate = offer.EndTime,
            StartCounter = offer.StartCounter,
            AllowAutoOpenCount = offer.AllowAutoOpenCount,
            ForceAutoOpenCount = offer.ForceAutoOpenCount,
        };
}

/// <summary>Two offers in the shape of one event. How often they open by themselves is said by the left one.</summary>
public sealed class DoubleOfferSpecialEvent : BaseOfferSpecialEvent
{
    public static explicit operator DoubleOfferSpecialEvent(DoubleOfferItem pair) =>
        new()
        {
            EventId = pair.VisualId,
            VisualId = pair.VisualId,
            OfferUuiD = pair.OfferUID,
            SortOrder = pair.SortOrder,
            StartDate = TimeTools.GetPlainUnixTime(),
            FinishDate = pair.EndTime,
            StartCounter = pair.OfferLeft.StartCounter,
            AllowAutoOpenCount = pair.OfferLeft.AllowAutoOpenCount,
            ForceAutoOpenCount = pair.OfferLeft.ForceAutoOpenCount,
        };
}

/// <summary>A record with no behaviour of its own.</summary>
[Unused]
public sealed class NewYearEvent : InGameEventDto;
