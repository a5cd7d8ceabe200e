namespace Korvo.UI.Window;

using Korvo.Const;

/// <summary>Announces days on which gems come with more on top.</summary>
public sealed class BlackFridayPopupView : EventPromoPopupView
{
    public void GoToShop() => GoToShop(UIConst.SHOP_CATEGORY_RUBIES_ID);
}
