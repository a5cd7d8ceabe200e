namespace Korvo.Game.InGameEvents;

using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Tools;

/// <summary>The event record of a shop offer, which gives the offer a shortcut and a popup.</summary>
public abstract class BaseOfferSpecialEvent : InGameEventDto
{
    public string OfferUuiD;
    public int StartCounter;
    public int AllowAutoOpenCount;
    public int ForceAutoOpenCount;
}

/// <summary>The event record of a single offer.</summary>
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

/// <summary>The event record of two offers. The left one decides how often the popup opens automatically.</summary>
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

[Unused]
public sealed class NewYearEvent : InGameEventDto;
