namespace Korvo.UI;

using System.Globalization;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Game.Shop;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Asks the player for confirmation before rubies are spent. If he has too few, the popup offers to open the shop.
/// Other rewards wait while it is open.
/// </summary>
public sealed class UseRubyTimeoutedPopupView : TimeoutedPopup
{
    [Authored]
    Label _text;

    [Authored("spend")]
    SceneObject _spendButton;

    [Authored("shop")]
    SceneObject _shopButton;
    RewardModel _rewardModel;
    PlayerCurrencies _playerCurrencies;
    ShopStorage _shopStorage;
    bool _isGoingToShop;

    [Inject]
    void Construct(RewardModel rewardModel, PlayerCurrencies playerCurrencies, ShopStorage shopStorage)
    {
        _rewardModel = rewardModel;
        _playerCurrencies = playerCurrencies;
        _shopStorage = shopStorage;
    }

    protected override void OnEnabled()
    {
        _rewardModel.TryPauseQueue();
        base.OnEnabled();
        _isGoingToShop = false;
        if (_data is not RubyWarningTimeoutedData ruby)
            return;
        _text.Text = ruby.Price.ToString(CultureInfo.InvariantCulture);
        bool isRichEnough = ruby.Price <= _playerCurrencies.RubyCount;
        _spendButton.SetActive(isRichEnough);
        _shopButton.SetActive(!isRichEnough);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _rewardModel.TryContinueQueue();
    }

    public void GoToShop() => _isGoingToShop = true;

    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        if (!_isGoingToShop)
            return;
        _isGoingToShop = false;
        if (_data is RubyWarningTimeoutedData { OnShop: { } openShop })
        {
            openShop();
            return;
        }
        _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_RUBIES_ID);
        Raise(SHOW_SHOP_SCREEN_VIEW);
        Raise(UPDATE_SHOP_UI); // The shop may already be open below the popup.
    }
}
