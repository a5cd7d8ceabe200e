namespace Korvo.LocalServer;

/// <summary>
/// Both kinds of premium are given by the minute. Super premium comes before the plain time that is left, and counts as
/// premium too.
/// </summary>
static class PremiumRules
{
    [Gives(ItemType.PREMIUM), Gives(ItemType.SUPER_PREMIUM)]
    static void Give(Turn turn, ShortItemDto minutes)
    {
        var info = turn.Account.Info;
        long now = turn.UnixNow;
        long seconds = minutes.Value * 60;
        if (!info.IsPremium)
        {
            info.PremiumEnd = now;
            info.PremiumStart = now;
        }
        info.PremiumEnd += seconds;
        if (minutes.Type == ItemType.SUPER_PREMIUM)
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
        Check(turn);
    }

    [Hears]
    static void GiveBack(Turn turn, ClockSetRight clock)
    {
        var info = turn.Account.Info;
        long plain = clock.Extends(turn, info.PremiumStart, info.PremiumEnd);
        long super = clock.Extends(turn, info.PremiumSuperStart, info.PremiumSuperEnd);
        info.PremiumStart += plain;
        info.PremiumEnd += plain;
        info.PremiumSuperStart += super;
        info.PremiumSuperEnd += super;
        Check(turn);
    }

    [Due("premium_ends")]
    static void Check(Turn turn)
    {
        var info = turn.Account.Info;
        info.IsPremium = turn.UnixNow < info.PremiumEnd;
        info.IsPremiumSuper = turn.UnixNow < info.PremiumSuperEnd;
        if (info.IsPremium)
            turn.At(
                DateTimeOffset.FromUnixTimeSeconds(info.IsPremiumSuper ? info.PremiumSuperEnd : info.PremiumEnd),
                Check
            );
        // Some products are only for those who have premium.
        turn.Refresh(RemoteEventName.player, RemoteEventName.premium_store);
    }
}
