namespace Korvo.UI;

using static Korvo.Const.UIEvents.UIEventsName;

// A popup over the screen may ask for the shop. It opens when the popup has gone.
public sealed partial class CraftScreenView
{
    bool _needGoToShop;

    void ListenForShop() => Listen(NEED_GO_TO_SHOP, () => _needGoToShop = true);

    protected override void OnTransitionEnd()
    {
        base.OnTransitionEnd();
        if (!_needGoToShop) return;
        _needGoToShop = false;
        Raise(SHOW_SHOP_SCREEN_VIEW);
    }
}
