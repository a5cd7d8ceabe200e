namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Shop;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Component of a button in the list element of a currency. It opens the shop on the tab where the currency is sold.
/// </summary>
public sealed class ToShopComponent : Component
{
    /// <summary>The tab to open, for a button that does not belong to a currency.</summary>
    [Authored("tab"), Optional]
    string _tab;

    ShopStorage _shopStorage;
    UIMessenger _uiMessenger;
    Button _button;

    [Inject]
    void Construct(ShopStorage shopStorage, UIMessenger uiMessenger)
    {
        _shopStorage = shopStorage;
        _uiMessenger = uiMessenger;
    }

    protected override void Created()
    {
        _button = GetComponent<Button>();
        _button.Clicked += OpenShop;
    }

    protected override void Destroyed() => _button.Clicked -= OpenShop;

    void OpenShop()
    {
        string currency = (GetComponent<SubDataViewModel>()?.Object as ItemBase)?.ItemId;
        string category = _tab ?? _shopStorage.FindCategoryOf(currency) ?? UIConst.SHOP_CATEGORY_CURRENCY_ID;
        _shopStorage.TrySelectMainCategory(category);
        _uiMessenger.Raise(SHOW_SHOP_SCREEN_VIEW);
        _uiMessenger.Raise(UPDATE_SHOP_UI);
    }
}
