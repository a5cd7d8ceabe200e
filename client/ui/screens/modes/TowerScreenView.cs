/*
 * Opens the tower list at the player's floor and keeps its backdrop in step with the scrolling.
 * Each show sets the roof and the notice at the top from the tower storage, then jumps to the
 * floor that matches the player's level. Both scrolling and a completed list update lead to
 * OnScrollChanged, which derives the backdrop positions from the content's position alone. Battle
 * and shop requests arrive as UI events, and the chosen floor is read from the shared cache.
 */
namespace Korvo.UI.Window;

using Korvo.Battle;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The tower with its floors up to the next boss. Sky and clouds scroll more slowly than the floors.</summary>
public sealed class TowerScreenView : BaseWindow
{
    [Authored("stages")]
    GridCarouselDataView _towerStagesSpawner;

    [Authored("soon")]
    SceneObject _comingSoonObject;

    [Authored("darkRoof")]
    SceneObject _roofBackgroundDark;

    [Authored("lightRoof")]
    SceneObject _roofBackgroundLight;

    [Authored("scroll")]
    ScrollView _stagesScroll;

    [Authored("sky")]
    RectTransform _skyBackground;

    [Authored("clouds")]
    RectTransform _cloudsBackground;

    [Authored("foot")]
    RectTransform _zeroStage;

    CacheDataController _cache;
    BattleStarterController _battleStarter;
    TowerStorage _towerStorage;
    PlayerAccountInfo _playerAccountInfo;
    ShopStorage _shopStorage;

    [Inject]
    void Construct(
        CacheDataController cache,
        BattleStarterController battleStarter,
        TowerStorage towerStorage,
        PlayerAccountInfo playerAccountInfo,
        ShopStorage shopStorage
    )
    {
        _cache = cache;
        _battleStarter = battleStarter;
        _towerStorage = towerStorage;
        _playerAccountInfo = playerAccountInfo;
        _shopStorage = shopStorage;
    }

    protected override void Created()
    {
        base.Created();
        _stagesScroll.Changed += _ => OnScrollChanged();
        _towerStagesSpawner.OnCompleteUpdate += OnScrollChanged;
    }

    public override void PrepareShow()
    {
        Subscribe(TRY_START_TOWER_BATTLE, TryStartBattle);
        Subscribe(NEED_GO_TO_SHOP, GoToShop);
        base.PrepareShow();
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _comingSoonObject.SetActive(_towerStorage.IsLastLevelVisible());
        _roofBackgroundLight.SetActive(_towerStorage.IsLastLevelActive);
        _roofBackgroundDark.SetActive(!_towerStorage.IsLastLevelActive);

        var floors = _towerStorage.MissionList;
        // FindIndex gives -1 when no listed floor has the player's level. The list then stays
        // where it is.
        int currentIndex = floors.FindIndex(floor => floor.Level == _playerAccountInfo.TowerLevel);
        if (currentIndex >= 0)
            _towerStagesSpawner.ScrollToElement(floors[currentIndex], currentIndex, isInstant: true);
        // Places the backdrop even if the jump above was skipped and nothing has scrolled.
        OnScrollChanged();
    }

    public override bool HandleBackButton()
    {
        Raise(SHOW_ACTIVITIES_SCREEN_NODE);
        return true;
    }

    /// <summary>
    /// Sky and clouds take 0.15 and 0.3 of the content's vertical movement, while the foot follows
    /// it fully and also depends on the content's height. With y = 200 and a height of 3000, the
    /// sky is at 1030, the clouds at 1060 and the foot at 200 - 3000 + 350 = -2450.
    /// </summary>
    void OnScrollChanged()
    {
        var content = _stagesScroll.Content;
        float x = content.AnchoredPosition.X;
        float y = content.AnchoredPosition.Y;
        _skyBackground.AnchoredPosition = new(x, 0.15f * y + 1000);
        _cloudsBackground.AnchoredPosition = new(x, 0.3f * y + 1000);
        _zeroStage.AnchoredPosition = new(-43, y - content.Size.Y + 350);
    }

    void TryStartBattle()
    {
        // The pattern also tests for null, so without a chosen floor in the cache nothing starts.
        if (_cache.GetData<TowerMissionData>(UIConst.SELECTED_TOWER_MISSION_CACHE_NAME) is { } floor)
            _battleStarter.TryStartMission(floor, isAutoBattle: false, checkPlayerHeroes: true);
    }

    void GoToShop()
    {
        _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_CURRENCY_ID);
        Raise(SHOW_SHOP_SCREEN_VIEW);
    }
}
