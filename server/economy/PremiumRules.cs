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
        long seconds = reward.Value * 60;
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

    [EventHandler]
    static void OnClockCorrected(Turn turn, ClockCorrected clock)
    {
        var info = turn.Account.Info;
        long plain = clock.GetExtraSeconds(turn, info.PremiumStart, info.PremiumEnd);
        long super = clock.GetExtraSeconds(turn, info.PremiumSuperStart, info.PremiumSuperEnd);
        info.PremiumStart += plain;
        info.PremiumEnd += plain;
        info.PremiumSuperStart += super;
        info.PremiumSuperEnd += super;
        UpdatePremium(turn);
    }

    [TimerHandler("premium_ends")]
    static void UpdatePremium(Turn turn)
    {
        var info = turn.Account.Info;
        info.IsPremium = turn.UnixNow < info.PremiumEnd;
        info.IsPremiumSuper = turn.UnixNow < info.PremiumSuperEnd;
        if (info.IsPremium)
            turn.Schedule(
                DateTimeOffset.FromUnixTimeSeconds(info.IsPremiumSuper ? info.PremiumSuperEnd : info.PremiumEnd),
                UpdatePremium
            );
        // Also refreshes the shop, because some products are available only with premium.
        turn.Refresh(RemoteEventName.player, RemoteEventName.premium_store);
    }
}
