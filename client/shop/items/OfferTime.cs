namespace Korvo.Game.Shop.Items;

using Korvo.Const;
using Korvo.Tools;

/// <summary>
/// The countdown of an offer ends a little before the server ends it, so that nobody pays for one that is gone.
/// </summary>
public static class OfferTime
{
    public static DateTimeOffset EndOf(DateTimeOffset start, DateTimeOffset end) =>
        end.AddSeconds(UIConst.OFFER_TIME_OFFSET[(int)(end - start).TotalHours <= 0 ? 0 : 1]);

    public static int SecondsLeft(long start, long end) =>
        Math.Max(0, TimeTools.SecondsTo(EndOf(TimeTools.GetLocalTime(start), TimeTools.GetLocalTime(end))));
}
