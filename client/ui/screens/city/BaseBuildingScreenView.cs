namespace Korvo.UI;

using Korvo.Audio;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.Logging;
using Korvo.Presentation;
using Korvo.Settings;
using KorvoGame.CityScene;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The screen that all buildings use. While it is open, the camera shows the building, and the rest of the city is
/// darker.
/// </summary>
public sealed class BaseBuildingScreenView : BaseWindow, IHaveSounds
{
    public const string NodeName = "BaseBuildingScreenNode";
    const float FlightTime = 0.2f;
    const float SlideTime = 0.25f;

    [Authored("menu")]
    RectTransform _menuTransform;

    [Authored("parts")]
    List<BuildingTopPartData> _buildingTopPartDatas = [];

    [Authored("collector")]
    ResourceCollector _collector;

    [Authored("left")]
    Button _leftArrowButton;

    [Authored("right")]
    Button _rightArrowButton;

    [Authored("master")]
    Button _masterButton;

    [Authored("arrowSound")]
    EventReference _arrowKnobSoundEvent;

    [Authored("inSound")]
    EventReference _buildingWhooshInSoundEvent;

    [Authored("outSound")]
    EventReference _buildingWhooshOutSoundEvent;

    CityController _cityController;
    CityView _cityView;
    CacheDataController _cacheDataController;
    TimeoutedPopupsHandler _timeoutedPopupsHandler;
    IStencilFaderController _stencilFaderController;
    CameraDirector _cameraDirector;
    Player _player;
    SpecialReactiveProperty<CameraSettings> _cameraSettings;
    ShopStorage _shopStorage;
    VideoProductionMode _videoProductionMode;
    Tween _slide;
    Node _node;

    [Inject]
    void Construct(
        CityController cityController,
        CityView cityView,
        CacheDataController cacheDataController,
        TimeoutedPopupsHandler timeoutedPopupsHandler,
        IStencilFaderController stencilFaderController,
        CameraDirector cameraDirector,
        Player player,
        SpecialReactiveProperty<CameraSettings> cameraSettings,
        ShopStorage shopStorage,
        VideoProductionMode videoProductionMode
    )
    {
        _cityController = cityController;
        _cityView = cityView;
        _cacheDataController = cacheDataController;
        _timeoutedPopupsHandler = timeoutedPopupsHandler;
        _stencilFaderController = stencilFaderController;
        _cameraDirector = cameraDirector;
        _player = player;
        _cameraSettings = cameraSettings;
        _shopStorage = shopStorage;
        _videoProductionMode = videoProductionMode;
    }

    CityHouse House => _cacheDataController.GetData<CityHouse>(UIConst.SELECTED_HOUSE_CACHE_NAME);
    List<CameraPointType> Ring => _cameraSettings.Value.BuildingsRing;

    /// <summary>
    /// The position in <see cref="Ring"/> where the camera is, or to which it is moving; -1 if it is at no building.
    /// </summary>
    int RingIndex => Ring.IndexOf(_cameraDirector.CurrentPoint);
    bool CanMoveLeft => RingIndex > 0;
    bool CanMoveRight => RingIndex != -1 && RingIndex < Ring.Count - 1;

    [Unused]
    public EventReference[] GetEvents() =>
        [_arrowKnobSoundEvent, _buildingWhooshInSoundEvent, _buildingWhooshOutSoundEvent];

    // ---- showing and hiding ----

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        base.OnEnterNodeMessageReceive(message);
        bool isOpening = message.isStarted && message.Node.Name == NodeName;
        if (!isOpening)
            return;

        _node = message.Node;
        // Going back shows the same building again.
        if (IsReturn && _node.Subject is CityHouse house)
            _cacheDataController.AddCacheData(UIConst.SELECTED_HOUSE_CACHE_NAME, house);
    }

    protected override void ShowAnimationStart()
    {
        // For the seats in the town hall. This must precede base, which updates the views.
        _player.UnitStorage.RecalculateTownhallWorkers();
        base.ShowAnimationStart();
        Subscribe(TRY_SHOW_CRAFT_SCREEN, ShowCraftScreen);
        Subscribe(PURCHASE_ITEM_CLICK, PurchaseSelectedBoost);
        Subscribe(SHOP_BUTTON_CLICKED, GoToRubies);
        DisposeWhenHidden(Clock.Every(1, UpdateProgress, this, unscaled: true));

        _menuTransform.AnchoredPosition = _menuTransform.AnchoredPosition with { X = _menuTransform.Size.X };
        AnimateMenu(show: true);

        _cameraDirector.SaveCurrentPoint();
        // If the building has no camera point, the camera stays where it is.
        var point = _cameraSettings.Value.GetPointType(House.Type, defaultPoint: _cameraDirector.CurrentPoint);
        _cameraDirector.MoveToPosition(point, isCanInterrupt: true, overrideTime: FlightTime);

        ShowBuilding(House);
        UpdateArrows();
    }

    protected override void PrepareHide()
    {
        base.PrepareHide();
        AnimateMenu(show: false);
        _stencilFaderController.HideFader();
        _cameraDirector.ReturnToSavedPoint(isCanInterrupt: true, overrideTime: FlightTime);
        _gameMessenger.RaiseEvent(new BuildingClickSignal(building: null));
    }

    protected override void Destroyed()
    {
        _slide?.Kill();
        base.Destroyed();
    }

    void AnimateMenu(bool show)
    {
        _slide?.Kill();
        var goal = _menuTransform.AnchoredPosition;
        goal.X = show ? 0 : _menuTransform.Size.X;
        _slide = _menuTransform.SlideTo(goal, SlideTime, Ease.Linear);
        Play(show ? _buildingWhooshInSoundEvent : _buildingWhooshOutSoundEvent);
    }

    void ShowBuilding(CityHouse house)
    {
        _node.Subject = house;
        _stencilFaderController.ShowFader(_cityView.GetHouseView(house.Type)?.Object);
        foreach (var part in _buildingTopPartDatas)
            part.Partobject.SetActive(part.BuildingType == house.Type);
        UpdateMaster(house);
        _gameMessenger.RaiseEvent(new BuildingClickSignal(house));
    }

    /// <summary>Disables the master's button while the craft screen has no tab for the building.</summary>
    void UpdateMaster(CityHouse house) =>
        _masterButton.Interactable = _player.CraftStorage.GetCraftBuildingData(house.Type) != null;

    /// <summary>
    /// Updates the screen every second: the progress and price of an upgrade change without an event, and the master of
    /// a new building arrives a moment after it.
    /// </summary>
    void UpdateProgress()
    {
        UpdateMaster(House);
        if (House.IsUpgradeInProcess)
            GetComponent<ContextDataViewModel>().ExecuteUpdate();
    }

    // ---- switching between buildings ----

    protected override void Frame()
    {
        if (!_videoProductionMode.IsVideoProdMode)
            return;
        if (PlayerInput.WasKeyReleased(Key.Left))
            MoveToLeftBuilding();
        if (PlayerInput.WasKeyReleased(Key.Right))
            MoveToRightBuilding();
    }

    public void MoveToLeftBuilding()
    {
        if (CanMoveLeft)
        {
            Step(-1);
            Play(_arrowKnobSoundEvent);
        }
        UpdateArrows();
    }

    public void MoveToRightBuilding()
    {
        if (CanMoveRight)
            Step(1);
        UpdateArrows();
    }

    /// <summary>Moves to the next building in this direction. Camera points without a building are skipped.</summary>
    void Step(int direction)
    {
        for (int i = RingIndex + direction; i >= 0 && i < Ring.Count; i += direction)
        {
            string houseType = _cameraSettings.Value.GetHouseType(Ring[i]);
            var house = _player.Houses.GetHouseByType(houseType);
            if (house == null)
                continue;

            _cameraDirector.MoveToPosition(Ring[i], isCanInterrupt: true);
            _cacheDataController.AddCacheData(UIConst.SELECTED_HOUSE_CACHE_NAME, house);
            ShowBuilding(house);
            Raise(BUILDING_CHANGED);
            return;
        }
    }

    /// <summary>
    /// Disables the arrows at the ends of the ring. Whether another building follows there is only checked after a tap.
    /// </summary>
    void UpdateArrows()
    {
        _leftArrowButton.Interactable = CanMoveLeft;
        _rightArrowButton.Interactable = CanMoveRight;
    }

    // ---- buttons ----

    public void StartUpgrade() => _cityController.UpgradeHouse(House.ID);

    public void FinishUpgrade() => _cityController.CompleteUpgradeHouse(House.ID);

    public void CollectResources() => _collector.Collect(House);

    /// <summary>Opens the popup in which the player selects a boost.</summary>
    public void PurchaseBoost() => Raise(SHOW_PURCHASE_BUILDING_BOOST_NODE);

    public void GoToShop() => Raise(SHOW_SHOP_SCREEN_VIEW);

    [Unused]
    public void SelectCurrencyShopCategory() => _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_CURRENCY_ID);

    public void SelectRubiesShopCategory() => _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_RUBIES_ID);

    public void ForceUpgrade()
    {
        string id = House.ID;
        long rubies = House.ForceUpgradePrice.FirstOrDefault()?.ItemCount ?? 0;
        if (rubies == 0)
            _cityController.ForceUpgrade(id);
        else
            _timeoutedPopupsHandler.TryShowUseRubies(rubies, () => _cityController.ForceUpgrade(id), onCancel: null);
    }

    public void ShowMasterDetails()
    {
        if (TrySelectCraftTab())
            Raise(SHOW_MASTER_DETAILS_POPUP_NODE);
        else
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                $"Try show master details, but craft data for building {House.Type} is not exist"
            );
    }

    /// <summary>Opens the map at the mission that unlocks this building.</summary>
    public void GoToMapScreen()
    {
        _player.CampaignsStorage.SetMissionToSelect(House.GetMissionRequirementId());
        Raise(SHOW_MAP_SCREEN_NODE);
    }

    void ShowCraftScreen()
    {
        _player.CraftStorage.SetMergeMode(isMergeModeActive: false);
        TrySelectCraftTab();
        Raise(SHOW_CRAFT_SCREEN_NODE);
    }

    /// <summary>Selects the tab of the building on the craft screen. Returns false if the building has none.</summary>
    bool TrySelectCraftTab()
    {
        var tab = _player.CraftStorage.GetCraftBuildingData(House.Type);
        if (tab != null)
            _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_BUILDING_CACHE_NAME, tab);
        return tab != null;
    }

    /// <summary>Buys the boost that the player has selected in the popup.</summary>
    void PurchaseSelectedBoost()
    {
        if (House.IsCanBeBoosted)
            House.PurchaseBoost();
    }

    void GoToRubies()
    {
        SelectRubiesShopCategory();
        GameEventMessage.SendBack(); // Closes the window in front.
        GoToShop();
    }

    void Play(EventReference sound) => _gameMessenger.RaiseEvent(new PlayAudioEventSignal(sound, delay: 0));
}

/// <summary>A part of the building screen that only one type of building has.</summary>
public sealed class BuildingTopPartData
{
    [Authored("of")]
    public string BuildingType;

    [Authored("shows")]
    public SceneObject Partobject;
}
