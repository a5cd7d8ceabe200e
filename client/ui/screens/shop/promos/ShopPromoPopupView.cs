namespace Korvo.UI.Window;

using Korvo.Engine;
using Korvo.Game.Shop;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>A popup with a button for a tab of the shop, which the screen below opens.</summary>
public abstract class ShopPromoPopupView : BaseWindow
{
    protected ShopStorage _shopStorage;

    [Inject]
    void Construct(ShopStorage shopStorage) => _shopStorage = shopStorage;

    protected void GoToShop(string category)
    {
        Raise(NEED_GO_TO_SHOP); // The screen below opens the shop when this popup has closed.
        _shopStorage.TrySelectMainCategory(category);
        GameEventMessage.SendBack(Object);
    }
}
