namespace Korvo.UI.Window;

using Korvo.Const;

/// <summary>Reminds those who have had super premium.</summary>
public sealed class SuperPremiumPromoPopupView : ShopPromoPopupView
{
    public void GoToShop() => GoToShop(UIConst.SHOP_CATEGORY_SUPER_PREMIUM_ID);
}
