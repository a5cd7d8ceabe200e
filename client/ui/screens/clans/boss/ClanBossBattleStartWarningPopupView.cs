/*
 * Records which button was pressed, closes the popup, and raises the matching message only when
 * the hide animation has finished. The next screen therefore does not open over a popup that is
 * still closing. Closing it in another way leaves both flags false and raises nothing.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Shop;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Reminds the player that he can fight the boss only once, and lets him visit the shop first.</summary>
public sealed class ClanBossBattleStartWarningPopupView : ClanWindow
{
    ShopStorage _shopStorage;
    bool _needGoToBattle;
    bool _needGoToShop;

    [Inject]
    void Construct(ShopStorage shopStorage) => _shopStorage = shopStorage;

    public override void PrepareShow()
    {
        base.PrepareShow();
        // Clears the choice of an earlier showing, which would otherwise be acted on again after
        // the next close.
        _needGoToBattle = false;
        _needGoToShop = false;
    }

    public void GoToBattleButtonClick()
    {
        _needGoToBattle = true;
        GameEventMessage.SendBack();
    }

    public void GoToShop()
    {
        _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_CURRENCY_ID);
        _needGoToShop = true;
        GameEventMessage.SendBack();
    }

    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        if (_needGoToBattle)
            Raise(TRY_START_CLAN_BOSS_BATTLE);
        else if (_needGoToShop)
            Raise(SHOW_SHOP_SCREEN_VIEW);
    }
}
