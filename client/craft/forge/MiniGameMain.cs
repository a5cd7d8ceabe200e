/*
 * Connects the pointer, the places and the scenario of the forge. Created subscribes to the places
 * and the scenario, OnEnabled starts a run through StartRun, and OnDisabled ends it through Reset.
 * In between, LateFrame updates the scenario and passes clicks on the anvil to WorkOnAnvil. The
 * scenario reports back through OnChangeState and OnChangeProgress, and its Complete state leads
 * through OnCompleteCraft to ShowReward, which caches the result and asks for the popup. Delayed
 * steps go through RunAfter, so that Reset can cancel them together.
 */
namespace Korvo.MiniGame;

using System.Numerics;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Settings;
using Korvo.Settings.Content;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The scene of the forge, and the access to all its parts. Each activation starts a run: it places the items, handles
/// clicks on the anvil, and shows the result. Deactivation resets everything.
/// </summary>
public sealed partial class MiniGameMain : Component
{
    /// <summary>
    /// Seconds between the call that shows the shelf and the moment when LateFrame begins to update
    /// the scenario and accept clicks.
    /// </summary>
    const float WAIT_SHELF_APPEAR_DELAY = 0.45f;
    /// <summary>
    /// Counted from the start of the landing on the anvil, not from its end.
    /// </summary>
    const float FluxDelay = 0.2f;
    /// <summary>
    /// Counted from the start of the hammer's stroke. The merged item replaces the parts after this
    /// time, whether or not the hit callback has run.
    /// </summary>
    const float MergeDelay = 0.2f;

    [Authored("stages")]
    MiniGameStateNotificationComponent _stateComponent;

    [Authored("rarities")]
    MiniGameRarityProgressComponent _rarityProgressComponent;

    [Authored("glows")]
    MiniGamePlacesGlowComponent _glowComponent;

    [Authored("overlay")]
    MiniGameCanvasComponent _canvasComponent;

    [Authored("thermometer")]
    MiniGameTemperatureProgressComponent _temperatureProgressComponent;

    [Authored]
    public HitPointsControl HitPointsControl;

    [Authored]
    Transform _mainItemSpawnPoint;

    [Authored]
    ImageComponent _craftingItem;

    [Authored]
    ImageComponent _craftingItemRarity;

    [Authored]
    ShelfControl _shelf;

    [Authored]
    public Camera Camera;

    [Authored]
    public HammerController Hammer = new();

    [Authored]
    public TongsController Tongs = new();

    [Authored]
    SmithingController _smithing;

    [Authored]
    public ForgeFxController ForgeFxController;

    [Authored]
    MinigameForgeSounds _sounds;

    /// <summary>
    /// Filled once in Created. FindPlace, Reset and the start of a run all work on this array.
    /// </summary>
    Place[] _landingPlaces;

    /// <summary>The timers of the current run.</summary>
    CompositeDisposable _disposable = new();
    /// <summary>
    /// Set only by StartRealRun and not cleared by Reset, so it means nothing in a test run.
    /// </summary>
    CraftItem _currentCraftItem;
    /// <summary>
    /// Read from the cache at each start. Null makes the run a test run, see IsTestRun.
    /// </summary>
    MiniGameRequestEntity _currentMiniGame;
    /// <summary>
    /// The same object serves all runs. Reset must therefore empty it, and the subscriptions made
    /// in Created stay valid.
    /// </summary>
    readonly Scenario _scenario = new();
    GameMessenger _gameMessenger;
    CacheDataController _cacheDataController;
    UIMessenger _uiMessenger;
    ItemHelper _itemHelper;
    SpecialReactiveProperty<UISettings> _uiSettings;
    SpecialReactiveProperty<ClientConfigs> _clientConfigs;

    /// <summary>Whether the run has not started yet.</summary>
    bool _itemsNotLoaded = true;

    /// <summary>Whether the current press began on the interface.</summary>
    bool _disableUpMouseButton;
    /// <summary>
    /// Stays true from the merging click until Reset, so that further clicks cannot merge again.
    /// </summary>
    bool _isMerged;

    /// <summary>The forge that is currently loaded; null if there is none.</summary>
    public static MiniGameMain Instance { get; private set; }

    /// <summary>The direction to the right, as seen by the forge's camera.</summary>
    public static readonly Vector3 Right = Vector3.UnitX;

    /// <summary>The direction in which the forge's camera looks.</summary>
    public static readonly Vector3 Forward = -Vector3.UnitZ;

    /// <summary>Whether items cannot be dragged, because the player is assembling the parts.</summary>
    public bool DragLocked { get; private set; }
    /// <summary>
    /// Null until Construct has run, which is possible in a test run without services.
    /// </summary>
    public DataForAnalytic DataForAnalytic { get; private set; }
    public Scenario Scenario => _scenario;
    public ScenarioState State => _scenario.State;

    [Inject]
    void Construct(
        GameMessenger gameMessenger,
        CacheDataController cacheDataController,
        SpecialReactiveProperty<UISettings> uiSettings,
        SpecialReactiveProperty<ClientConfigs> clientConfig,
        PlayerHouses playerHouses,
        UIMessenger uiMessenger,
        ItemHelper itemHelper
    )
    {
        _gameMessenger = gameMessenger;
        _cacheDataController = cacheDataController;
        _uiSettings = uiSettings;
        _clientConfigs = clientConfig;
        _uiMessenger = uiMessenger;
        _itemHelper = itemHelper;
        // Without a town hall this passes null, and the events then report level 0.
        DataForAnalytic = new(playerHouses.TownHall?.Level);
    }

    protected override void Created()
    {
        Instance = this;
        // Must come before the loop below, which subscribes to each place found here. Subscribing
        // at each activation instead would add the same handlers again for every run.
        _landingPlaces = Object.GetComponentsInChildren<Place>();
        _scenario.OnChangeState += OnChangeState;
        _scenario.OnChangeProgress += OnChangeProgress;
        foreach (var place in _landingPlaces)
        {
            place.SubscribeToLandedEvent(OnLanded);
            place.SubscribeToStartLandingEvent(OnStartLanding);
            place.SubscribeToFreeEvent(OnFree);
        }
    }

    protected override void OnEnabled() => StartRun();

    protected override void OnDisabled() => Reset();

    protected override void Destroyed()
    {
        _disposable.Dispose();
        // If another forge has already taken over Instance, the reference to it must survive the
        // end of this one.
        if (Instance == this)
            Instance = null;
    }

    /// <summary>
    /// Returns the first match, or null if the scene has no such place. Callers use the result
    /// unchecked, so the scene needs a Shelf and a ResultPoint.
    /// </summary>
    Place FindPlace(PlaceType type) => Array.Find(_landingPlaces, place => place.Type == type);

    // ---- helpers for the items ----

    public bool IsLandingValid(DraggedItem item, PlaceType zoneType) => _scenario.IsLandingValid(item, zoneType);

    public bool IsCanFreed(DraggedItem item) => _scenario.IsCanFreed(item);

    /// <summary>
    /// Lets the tongs hold the item at its root. While the item is being forged, they use a root that moves with the
    /// smithing animation instead.
    /// </summary>
    public void ShowTongsIfRootNotNull(Transform root, float thickness, DraggedItem item)
    {
        // Without an item the pattern fails, and the given root is used. The same happens once the
        // progress reaches 1: at 0.9 the tongs follow the smithing animation, at 1 they hold the
        // item's own root.
        bool isBeingForged =
            item is { Type: DraggedItemType.MainItem, CurrentPlace: PlaceType.Anvil, ForgingProgress: < 1 }
            && item.State is DraggedItemState.Landing or DraggedItemState.Landed;
        Tongs.ShowIfRootNotNull(isBeingForged ? _smithing.TongsRoot : root, thickness, animate: isBeingForged);
    }

    public void AnimateHitItem(DraggedItem item) => _smithing.AnimHit(item.ForgingProgressPointless);

    // ---- each frame ----

    // Runs after all items have moved.
    protected override void LateFrame()
    {
        // Pieces join the scenario one by one as they load, so it must not be updated before all
        // are there and the shelf has appeared.
        if (_itemsNotLoaded)
            return;

        // Comes before the click is handled, so that WorkOnAnvil sees the state of this frame.
        _scenario.Update();
        _sounds.SetFurnaceFireParam(_scenario.GetMaxHeatInFurnace());

        // A press that begins on the interface is not meant for the anvil, even if it ends there.
        if (PlayerInput.WasPointerPressed)
            _disableUpMouseButton = SimpleRayCaster.CheckPointerOverUI();
        // The flag keeps its value until the next press, so it still applies if the release comes
        // many frames later.
        if (!PlayerInput.WasPointerReleased || _disableUpMouseButton)
            return;

        bool isOverPlace = SimpleRayCaster.TryGetHitComponent<Place>(out var place, out _);
        if (isOverPlace && place.Type == PlaceType.Anvil)
            WorkOnAnvil(place);
    }

    void WorkOnAnvil(Place anvil)
    {
        if (_scenario.IsAllItemsLanded)
        {
            switch (State)
            {
                case ScenarioState.Assembly:
                    _scenario.Assembling();
                    break;
                // If the ray hits nothing, this case does not apply, and the click goes to the
                // default case even while forging.
                case ScenarioState.Forging when SimpleRayCaster.TryGetHitTransform(out var hit):
                    _scenario.Forging(hit);
                    break;
                default:
                    _scenario.TryDisassemble();
                    break;
            }
        }

        // Reads State again, because the calls above may have changed it. The hammer is shown by
        // OnLanded once all parts lie on the anvil.
        if (Hammer.IsIsShowed && State == ScenarioState.Merge && !_isMerged)
            Merge(anvil);
    }

    /// <summary>Merges all items on the anvil into one. This happens once in each run.</summary>
    void Merge(Place anvil)
    {
        // Set at once and not after the delay, because a second click could otherwise start
        // another merge in the meantime.
        _isMerged = true;
        var main = _scenario.MainItem;
        Hammer.Hit(
            ForgeFxController.MergeRoot.Position,
            isLast: false,
            rarityIncrement: 0,
            hideFx: true,
            () =>
            {
                ForgeFxController.ShowMergeFx();
                main.PlayMergeSound();
            }
        );

        RunAfter(
            MergeDelay,
            () =>
            {
                main.ShowTongsRoot();
                // The main item has been hidden since it was loaded. It is moved to its spawn
                // point before ShowMainItem, so that it does not appear somewhere else first.
                main.Transform.Position = _mainItemSpawnPoint.Position;
                main.Transform.LocalRotation = _mainItemSpawnPoint.LocalRotation;
                _scenario.ShowMainItem(anvil);
                _smithing.SetItem(main);
                main.RootToCurrentPoint();
            }
        );
    }

    /// <summary>Calls the action after a delay, unless the run has ended by then.</summary>
    void RunAfter(float seconds, Action action) => _disposable.Add(Clock.After(seconds, action, this));

    // ---- events of the places ----

    static bool IsUnfinishedOnAnvil(DraggedItem item, Place place) =>
        place.Type == PlaceType.Anvil && item is { Type: DraggedItemType.MainItem, ForgingProgress: < 1 };

    void OnStartLanding(DraggedItem item, Place place)
    {
        // ShowTongsIfRootNotNull uses the root of the smithing animation already while the item is
        // landing, so waiting for OnLanded would be too late.
        if (IsUnfinishedOnAnvil(item, place))
            _smithing.SetItem(item);

        if (place.Type == PlaceType.Anvil && item.Type == DraggedItemType.SpecialRes)
        {
            RunAfter(
                FluxDelay,
                () =>
                {
                    ForgeFxController.ShowFluxFx();
                    item.PlayUseAsFluxSound();
                }
            );
        }

        if (place.Type == PlaceType.Bucket)
            ForgeFxController.ShowSwordStayFx();
    }

    void OnLanded(DraggedItem item, Place place)
    {
        bool isOnAnvil = place.Type == PlaceType.Anvil;
        bool isUnfinished = IsUnfinishedOnAnvil(item, place);
        if (isUnfinished)
            item.RootToCurrentPoint();

        if (place.Type != PlaceType.Shelf && !_scenario.IsHaveFreeItems)
            _shelf.TryHideIfEmpty();

        // A cold item does not bring out the hammer: with a progress of 0.4, a heat of 0 leaves it
        // hidden, while any heat above 0 shows it.
        bool isReadyToForge = isUnfinished && item.Heat > 0;
        bool isReadyToMerge = State == ScenarioState.Merge && _scenario.IsAllPartsOnAnvil;
        if (isOnAnvil && (isReadyToForge || isReadyToMerge))
            Hammer.TryShow();

        // The splash in the bucket and the flux on the anvil have their own sounds.
        bool hasOwnSound = place.Type == PlaceType.Bucket || isOnAnvil && item.Type == DraggedItemType.SpecialRes;
        if (!hasOwnSound)
            item.PlayPutSound(place.Type);
    }

    void OnFree(DraggedItem item, Place place)
    {
        // Only taking the main item away hides the hammer. Lifting any other item leaves it as it
        // is.
        if (place.Type == PlaceType.Anvil && item.Type == DraggedItemType.MainItem)
        {
            Hammer.TryHide();
            HitPointsControl.HideHitpoint();
        }
        item.PlayTakeSound(place.Type);
        if (place.Type == PlaceType.Bucket)
            ForgeFxController.HideSwordStayFx();
    }

    // ---- events of the scenario ----

    void OnChangeState(ScenarioState state)
    {
        // Other states leave the lock unchanged, so it lasts from Assembly until Heating or Reset.
        if (state == ScenarioState.Assembly)
            DragLocked = true;
        if (state == ScenarioState.Heating)
        {
            HitPointsControl.HideHitpoint();
            DragLocked = false;
        }
        if (state == ScenarioState.Complete)
            OnCompleteCraft();
    }

    void OnChangeProgress(CurrentProgress progress)
    {
        // ResetGameInfo does not run in a test run, so these panels have not been initialized.
        if (IsTestRun)
            return;

        var heat = _scenario.GetHeatedProgress();
        _stateComponent.UpdateOverallProgress(progress);
        _glowComponent.UpdateProgress(progress);
        _temperatureProgressComponent.UpdateTemp(heat, _scenario, progress);
        _rarityProgressComponent.UpdateRarityProgress(_scenario);
    }

    /// <summary>Shows the finished item for a moment before the reward popup opens.</summary>
    void OnCompleteCraft()
    {
        _sounds.PlayForged();
        _stateComponent.HideHint();

        var main = _scenario.MainItem;
        // All three delays count from now, not from each other: the item sets off after 0.1
        // seconds, blinks after 0.8, and the reward follows after 2. Leaving the forge earlier
        // cancels what is left, including the reward.
        RunAfter(0.1f, () => main.ChangeHome(FindPlace(PlaceType.ResultPoint), instant: false));
        RunAfter(0.8f, () => ForgeFxController.ShowSwordBlink(main.Transform));
        RunAfter(2, ShowReward);
    }

    void ShowReward()
    {
        // A test run has no request to take a reward from, so it ends with the finished item on
        // display.
        if (IsTestRun)
            return;

        int rarity = _scenario.MainItem.ResultRarityIndex;
        var usedArtifacts = _itemHelper.GetCraftInfo(_currentCraftItem).GetArtifactUIDs();
        var result = new MiniGameCompleteEvent(rarity, _currentCraftItem.ItemId, usedArtifacts);
        // Compares the index with the numeric value of the rarity, so both must use the same
        // numbering. An index of 3, for example, selects the possible result whose ItemRarity has
        // the value 3.
        var reward = _currentMiniGame.PossibleResult.Find(item => (int)item.ItemRarity == rarity);
        // Both entries are stored before the message is raised, so that its receivers can already
        // read them.
        _cacheDataController.AddCacheData(UIConst.CURRENT_MINI_GAME_RESULT, result);
        _cacheDataController.AddCacheData(UIConst.SELECTED_MINI_GAME_RESULT_CACHE_NAME, reward);

        _glowComponent.OnShowMiniGameRewardPopup();
        _canvasComponent.FinishMiniGame();
        Log("Mini Game Finished, Canvas is off");
        Raise(SHOW_MINI_GAME_REWARD_POPUP);
    }

    /// <summary>Leaves the forge without a result.</summary>
    public void CancelGame()
    {
        // The message of Abort may be closed after the player has left the forge. Going to the
        // home screen then would take the player away from another screen.
        if (!IsActiveAndEnabled)
            return;
        _canvasComponent.FinishMiniGame();
        Raise(GO_TO_HOME_SCREEN);
        Log("Mini Game Canceled, Canvas is off");
    }

    void Reset()
    {
        // Cancels the timers first, so that none of them acts on a scene that has been reset.
        _disposable.Dispose();
        // It must be a new object, because SpawnItem compares the reference to notice that its run
        // is over, and releases items that finish loading too late.
        _disposable = new();

        Hammer.Reset();
        Tongs.Reset();
        _smithing.Reset();
        foreach (var place in _landingPlaces)
            place.Reset();
        _scenario.Reset();
        HitPointsControl.Reset();

        DragLocked = false;
        // Keeps LateFrame idle until the next run has its items.
        _itemsNotLoaded = true;
        _isMerged = false;

        _sounds.StopAll();
        if (_canvasComponent)
            _canvasComponent.Object.SetActive(false);
    }

    /// <summary>
    /// Does nothing in a test run without services, where the messenger is null.
    /// </summary>
    void Raise(string message) => _uiMessenger?.Raise(message);

    void Log(string what) => VantorLog.Log(LogCategory.UI, what + (_canvasComponent ? "True" : "False"));
}
