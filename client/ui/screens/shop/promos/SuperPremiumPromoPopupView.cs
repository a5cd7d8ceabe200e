namespace Korvo.UI.Window;

using Korvo.Const;

/// <summary>Advertises super premium to players whose super premium has ended.</summary>
public sealed class SuperPremiumPromoPopupView : ShopPromoPopupView
{
    public void GoToShop() => GoToShop(UIConst.SHOP_CATEGORY_SUPER_PREMIUM_ID);
}
