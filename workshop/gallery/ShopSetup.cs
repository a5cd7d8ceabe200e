namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Prepares the shop and the events for sessions and the gallery.</summary>
static class ShopSetup
{
    /// <summary>
    /// Prevents the popups that open once on every device, because they would cover the start of each session.
    /// </summary>
    public static void MarkPromoPopupsAsShown(ClientServerPair pair)
    {
        Prefs.Set(PlayerPrefsConst.IS_PREMIUM_PROMO_SHOWED, 1);
        foreach (var shown in pair.Server.Game.RunRealmTurn(turn => turn.Content.Tables.Shop.Events))
            Prefs.Set("event_promo_" + shown.Id, 1);
    }
}

sealed class ShopRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["OfferPopupNode"] = game => game.Tap("OfferShortcut"),
            ["DoubleOfferPopupNode"] = game => game.Tap("DoubleOfferShortcut"),
            ["NewYearPromoPopupNode"] = game => game.Tap("candy"),
            ["PlatformEventPopupNode"] = game => game.Wait(2).Tap("BannerShortcut"),
            ["PurchaseBuildingBoostNode"] = game => game.EnterBuilding(HousesConst.TOWN_HALL_HOUSE).Tap("BoostButton"),
        };
}
