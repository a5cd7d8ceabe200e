namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Player;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The player's own profile: who he is, and on two pages how far he has come and what he has achieved.</summary>
public sealed class PlayerScreenView : BaseWindow
{
    [Authored("switch")] CraftModeSwitchComponent _modeSwitchComponent;
    [Authored("pages")] List<SceneObject> _tabs = [];

    CacheDataController _cacheDataController;
    PlayerAccountInfo _playerAccountInfo;
    ClansStorage _clansStorage;
    IDisposable _shopWish;
    bool _needGoToShop;

    [Inject]
    void Construct(CacheDataController cache, PlayerAccountInfo accountInfo, ClansStorage clans) =>
        (_cacheDataController, _playerAccountInfo, _clansStorage) = (cache, accountInfo, clans);

    protected override void Created()
    {
        base.Created();
        SetTabMode(false);
    }

    public override void PrepareShow()
    {
        _shopWish?.Dispose();
        _shopWish = _uiMessenger.Subscribe(NEED_GO_TO_SHOP, _ => _needGoToShop = true);
        base.PrepareShow();
    }

    protected override void OnTransitionEnd()
    {
        base.OnTransitionEnd();
        if (!_needGoToShop) return;
        _needGoToShop = false;
        Raise(SHOW_SHOP_SCREEN_VIEW);
    }

    protected override void PrepareHide()
    {
        _shopWish?.Dispose();
        base.PrepareHide();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _shopWish?.Dispose();
    }

    public void SetTabMode(bool isSecondTabActive)
    {
        _modeSwitchComponent.SetActiveMode(isSecondTabActive);
        foreach (var (index, page) in _tabs.Index()) page.SetActive(index == (isSecondTabActive ? 1 : 0));
    }

    public void TryChangeName()
    {
        if (_playerAccountInfo.IsNameChangeProhibited.Value) Error.ShowError("error.change_name_prohibited");
        else Raise(SHOW_CHANGE_NAME_NODE);
    }

    public void ShowAboutClanPopup()
    {
        if (_clansStorage.PlayerClan is not { } clan) return;
        _cacheDataController.AddCacheData(UIConst.SELECTED_CLAN_ENTITY, clan);
        Raise(SHOW_ABOUT_CLAN_POPUP_VIEW);
    }
}
