namespace Korvo.UI.Window;

using Korvo.Const;

/// <summary>Announces an event in which the player gets extra rubies with each purchase.</summary>
public sealed class BlackFridayPopupView : EventPromoPopupView
{
    public void GoToShop() => GoToShop(UIConst.SHOP_CATEGORY_RUBIES_ID);
}
