namespace Korvo.UI.Window;

using Korvo.Const;

/// <summary>Tells of premium, and reminds those who have had it.</summary>
public sealed class PremiumPromoPopupView : ShopPromoPopupView
{
    public void GoToShop() => GoToShop(UIConst.SHOP_CATEGORY_PREMIUM_ID);
}
