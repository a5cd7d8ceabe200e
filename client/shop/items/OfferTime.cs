namespace Korvo.Game.Shop.Items;

using Korvo.Const;
using Korvo.Tools;

/// <summary>
/// Calculates the countdown of an offer. The countdown ends some minutes before the server removes the offer.
/// Otherwise, players could pay for an offer that no longer exists.
/// </summary>
public static class OfferTime
{
    /// <summary>Returns the end that the player sees. It is earlier than the real one.</summary>
    public static DateTimeOffset GetDisplayedEnd(DateTimeOffset start, DateTimeOffset end)
    {
        bool isShort = (end - start).TotalHours < 1;
        int offset = UIConst.OFFER_TIME_OFFSET[isShort ? 0 : 1];
        return end.AddSeconds(offset);
    }

    public static int SecondsLeft(long start, long end) =>
        Math.Max(
            0,
            TimeTools.GetSecondsUntil(GetDisplayedEnd(TimeTools.GetLocalTime(start), TimeTools.GetLocalTime(end)))
        );
}
