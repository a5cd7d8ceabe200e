namespace Korvo.LocalServer;

/// <summary>
/// Grants premium and super premium, in minutes. Super premium includes premium. It is used up first, and the remaining
/// time of normal premium follows.
/// </summary>
static class PremiumRules
{
    [GrantHandler(ItemType.PREMIUM), GrantHandler(ItemType.SUPER_PREMIUM)]
    static void GrantPremium(Turn turn, ShortItemDto reward)
    {
        var info = turn.Account.Info;
        long now = turn.UnixNow;
        long minutes = reward.Value;
        long seconds = minutes * 60;

        if (!info.IsPremium)
        {
            info.PremiumEnd = now;
            info.PremiumStart = now;
        }
        info.PremiumEnd += seconds;

        if (reward.Type == ItemType.SUPER_PREMIUM)
        {
            if (!info.IsPremiumSuper)
            {
                info.PremiumSuperEnd = now;
                info.PremiumSuperStart = now;
            }
            info.PremiumSuperEnd += seconds;
            info.PremiumSuperLastPurchase = now;
        }
        else
            info.PremiumLastPurchase = now;

        UpdatePremium(turn);
    }

    /// <summary>
    /// Gives back the premium that has passed only by the wrong clock. The start moves as well, so that another
    /// correction does not give back the same time again.
    /// </summary>
    [EventHandler]
    static void OnClockCorrected(Turn turn, ClockCorrected clock)
    {
        var info = turn.Account.Info;
        long lostPremium = clock.GetLostSeconds(turn, info.PremiumStart, info.PremiumEnd);
        info.PremiumStart += lostPremium;
        info.PremiumEnd += lostPremium;

        long lostSuperPremium = clock.GetLostSeconds(turn, info.PremiumSuperStart, info.PremiumSuperEnd);
        info.PremiumSuperStart += lostSuperPremium;
        info.PremiumSuperEnd += lostSuperPremium;

        UpdatePremium(turn);
    }

    [TimerHandler("premium_ends")]
    static void UpdatePremium(Turn turn)
    {
        var info = turn.Account.Info;
        info.IsPremium = turn.UnixNow < info.PremiumEnd;
        info.IsPremiumSuper = turn.UnixNow < info.PremiumSuperEnd;
        if (info.IsPremium)
        {
            // Super premium includes premium, so it never ends later.
            long nextEnd = info.IsPremiumSuper ? info.PremiumSuperEnd : info.PremiumEnd;
            turn.Schedule(DateTimeOffset.FromUnixTimeSeconds(nextEnd), UpdatePremium);
        }
        // Also refreshes the shop, because some products are available only with premium.
        turn.Refresh(RemoteEventName.player, RemoteEventName.premium_store);
    }
}
