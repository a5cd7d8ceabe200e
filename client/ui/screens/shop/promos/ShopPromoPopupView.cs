namespace Korvo.UI.Window;

using Korvo.Engine;
using Korvo.Game.Shop;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// A popup with a button that opens a tab of the shop. The screen below opens it after this popup has closed.
/// </summary>
public abstract class ShopPromoPopupView : BaseWindow
{
    protected ShopStorage _shopStorage;

    [Inject]
    void Construct(ShopStorage shopStorage) => _shopStorage = shopStorage;

    protected void GoToShop(string category)
    {
        Raise(NEED_GO_TO_SHOP);
        _shopStorage.TrySelectMainCategory(category);
        GameEventMessage.SendBack(Object);
    }
}
