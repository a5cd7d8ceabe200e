namespace Korvo.UI.Window;

using Korvo.Const;

/// <summary>Advertises premium, also to players whose premium has ended.</summary>
public sealed class PremiumPromoPopupView : ShopPromoPopupView
{
    public void GoToShop() => GoToShop(UIConst.SHOP_CATEGORY_PREMIUM_ID);
}
