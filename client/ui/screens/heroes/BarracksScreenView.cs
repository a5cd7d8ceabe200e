namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Shows all heroes. The player can open those who have joined him, and invite the others.</summary>
public sealed class BarracksScreenView : BaseWindow
{
    /// <summary>Whether the screen shows the barracks of another player.</summary>
    [Authored("public")]
    bool _isPublicBarracks;

    PlayerController _playerController;
    CacheDataController _cacheDataController;
    UnitStorage _unitStorage;
    ShopStorage _shopStorage;
    bool _isInviting;

    [Inject]
    void Construct(
        PlayerController playerController,
        CacheDataController cache,
        UnitStorage unitStorage,
        ShopStorage shopStorage
    )
    {
        _playerController = playerController;
        _cacheDataController = cache;
        _unitStorage = unitStorage;
        _shopStorage = shopStorage;
    }

    // GetData<T> would log an error if a worker is selected.
    PlayerUnit SelectedHero => _cacheDataController.GetData(UIConst.SELECTED_UNIT_CACHE_NAME) as PlayerUnit;

    protected override void Created()
    {
        base.Created();
        // Closes the screen if the server refuses to send the other player's heroes. If another screen covers it by
        // then, GoBackIfOpen removes it from the history, so this is also subscribed while the screen is hidden.
        if (_isPublicBarracks)
            _uiMessenger.Subscribe(OTHER_BARRACKS_REFUSED, _ => GoBackIfOpen()).AddTo(Object);
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _isInviting = false; // It may still be set, if the last reply was lost with the connection.
        Subscribe(ON_UNIT_CLICK, UnitClicked);
        Subscribe(TRY_IVITE_CHARACTER, InviteCharacter);
        Subscribe(NEED_GO_TO_SHOP, () => RunAfterTransition(GoToShop));
    }

    void UnitClicked()
    {
        if (SelectedHero is { IsAvailable: true })
            Raise(_isPublicBarracks ? PUBLIC_PROFILE_OPEN : PROFILE_OPEN);
    }

    void InviteCharacter()
    {
        // A hero whose card has not been revealed yet is not "available", but has joined already.
        if (_isInviting || SelectedHero is not { } hero || hero.GetRealAvailableStatus())
            return;

        _isInviting = true;
        hero.SetRequestInviteAnimationFlag();
        _playerController.InviteCharacter(hero, _ => _isInviting = false);
    }

    void GoToShop()
    {
        _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_CURRENCY_ID);
        Raise(SHOW_SHOP_SCREEN_VIEW);
    }

    protected override void HideAnimationComplete()
    {
        if (!_isPublicBarracks)
            _unitStorage.MarkUnitsAsViewed();
        base.HideAnimationComplete();
    }
}
