/*
 * Keeps the labyrinth's interface in step with the run. PrepareShow subscribes to the controller
 * and to UI messages, and finished server requests arrive in RequestToServer, which refreshes the
 * affected spawners. The spawner's callbacks maintain _loadedCards, from which ShowHealth updates
 * the bars. CellSelected chooses one tooltip and stores it in _openTooltip, and LateFrame keeps
 * hiding the others and moves the marker with the camera. LabyrinthUpdated and OnTransitionEnd
 * both call Leave when the run is over.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Labyrinth;
using Korvo.Game.Shop;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The interface of the labyrinth: the squad, its bounties, markers over the cells, and tooltips.</summary>
public sealed class LabyrinthScreenView : BaseWindow
{
    [Authored("units")]
    PoolPrefabsDataView _unitsSpawner;

    [Authored("bounties")]
    PoolPrefabsDataView _bountiesSpawner;

    [Authored("markers")]
    PoolPrefabsDataView _cellMarkersSpawner;

    [Authored("marker")]
    RectTransform _cellMarkerTransform;

    [Authored("battleTip")]
    TooltipSpawner _battleTooltipSpawner;

    [Authored("cellTip")]
    TooltipSpawner _cellTooltipSpawner;

    [Authored("descriptionTip")]
    TooltipSpawner _descriptionTooltipSpawner;

    /// <summary>The tooltip of the selected cell; null if none should be visible.</summary>
    TooltipSpawner _openTooltip;

    /// <summary>The cards, by the index of their unit in the squad.</summary>
    readonly Dictionary<int, Card> _loadedCards = [];
    LabyrinthController _labyrinthController;
    SpecialReactiveProperty<LabyrinthConstructor> _labyrinthConstructor;
    CacheDataController _cache;
    ShopStorage _shopStorage;

    [Inject]
    void Construct(
        LabyrinthController labyrinthController,
        SpecialReactiveProperty<LabyrinthConstructor> labyrinthConstructor,
        CacheDataController cache,
        ShopStorage shopStorage
    )
    {
        _labyrinthController = labyrinthController;
        _labyrinthConstructor = labyrinthConstructor;
        _cache = cache;
        _shopStorage = shopStorage;
    }

    LabyrinthEntity Run => _labyrinthController.LabyrinthEntity;
    LabyrinthConstructor Dungeon => _labyrinthConstructor.Value.OrNull();

    protected override void Created()
    {
        base.Created();
        // These handlers last as long as the window and not just one showing, so _loadedCards also
        // follows cards that are added or removed while the screen is hidden.
        _unitsSpawner.OnCompleteUpdate += ShowHealth;
        _unitsSpawner.OnObjectAdded += OnCardAdded;
        _unitsSpawner.OnObjectRemoved += OnCardRemoved;
    }

    protected override void Destroyed()
    {
        _unitsSpawner.OnCompleteUpdate -= ShowHealth;
        _unitsSpawner.OnObjectAdded -= OnCardAdded;
        _unitsSpawner.OnObjectRemoved -= OnCardRemoved;
        base.Destroyed();
    }

    public override void PrepareShow()
    {
        // Each controller event is released again when the screen hides; otherwise a second
        // showing would handle each update twice.
        _labyrinthController.OnLabyrinthUpdated += LabyrinthUpdated;
        RunWhenHidden(() => _labyrinthController.OnLabyrinthUpdated -= LabyrinthUpdated);
        _labyrinthController.OnLabyrinthCellsUpdated += CellsUpdated;
        RunWhenHidden(() => _labyrinthController.OnLabyrinthCellsUpdated -= CellsUpdated);
        Subscribe(LABYRINTH_CELL_SELECTED, CellSelected);
        Subscribe(LABYRINTH_HIDE_CELL_INFO, HideCellInfo);
        Subscribe(SHOW_LABYRINTH_UNIT_INFO_POPUP_NODE, HideTooltips);
        Subscribe<RequestToServerSignal>(RequestToServer);
        Subscribe<ClearSelectedLabyrinthUnitSignal>(ClearSelectedUnit);

        // Deselects the cell only now and not when the screen closes, because a battle that starts from the screen
        // still needs it.
        _labyrinthController.DeselectCell();
        base.PrepareShow();

        // Cards kept from an earlier showing may still display old health, for example from before
        // a battle. Their bars move to the current value; cards whose index has no unit are
        // skipped.
        foreach (var (index, card) in _loadedCards)
            if (FindUnit(index) is { } unit)
                card.Bar.AnimateValue(unit.CurrentHealh);
        // Points the camera at the squad's current cell. Nothing moves if the run, the cell, its
        // scene behaviour or the dungeon is missing.
        if (Run?.GetCurrentCell()?.LabyrinthCellBehaviour.OrNull() is { } cell)
            Dungeon?.SetCameraToposition(cell.Transform.Position);
    }

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        _labyrinthController.ClearForceShowDarkUnitStatus();
    }

    /// <summary>Leaves the labyrinth if it has ended while the player was elsewhere, such as in the shop.</summary>
    protected override void OnTransitionEnd()
    {
        base.OnTransitionEnd();
        // The negated pattern also matches null, so the player leaves if there is no run, if it
        // has not started or if it has ended.
        if (Run is not { IsStarted: true, IsLabyrinthEnded: false })
            Leave();
    }

    protected override void PrepareHide()
    {
        HideTooltips();
        base.PrepareHide();
    }

    /// <summary>Leaves the labyrinth when it has ended or is disabled.</summary>
    void LabyrinthUpdated(LabyrinthData data)
    {
        // Tested first, because the code below reads the data.
        if (data == null || data.IsLabyrinthDisabled)
        {
            Leave();
            return;
        }

        bool isBuilt = Dungeon?.IsCreated == true;
        // A started run is over if its dungeon is built and it has ended; while the dungeon is not
        // yet built, the screen stays. A run that has not started counts as over if no dungeon is
        // built, but if one still stands, the screen stays too.
        bool isOver = data.IsStarted ? isBuilt && Run.IsLabyrinthEnded : !isBuilt;
        if (isOver)
            Leave();
    }

    void Leave()
    {
        Raise(MAP_CLOSE);
        _labyrinthController.ShowLabyrinthOver();
    }

    void CellsUpdated()
    {
        _cellMarkersSpawner.ForceRefresh();
        Raise(UPDATE_LABYRINTH_UI); // The squad may have moved.
    }

    // ---- the squad ----

    void OnCardAdded(int index, SceneObject element)
    {
        // Replaces the entry if the index is already known, so a reused index points to the new
        // card.
        _loadedCards[index] = new(
            element.GetComponentInChildren<ProgressBarComponent>(),
            element.GetComponent<LabyrinthUnitWidget>()
        );
        // A new card gets its value set directly instead of animated, since there is no earlier
        // value to show a change from.
        if (FindUnit(index) is { } unit)
            _loadedCards[index].Bar.SetValue(unit.CurrentHealh);
    }

    void OnCardRemoved(int index, SceneObject element) => _loadedCards.Remove(index);

    /// <summary>
    /// Null if there is no run or the index lies outside the squad. With three units, indices 0 to
    /// 2 give a unit and 3 gives null.
    /// </summary>
    LabyrinthUnit FindUnit(int index) => Run?.PlayerUnits.ElementAtOrDefault(index);

    /// <summary>
    /// Updates the health bars. Healing is animated, and units that have come back to life play another animation.
    /// </summary>
    void ShowHealth()
    {
        // Runs when the spawner completes an update and also directly after healing requests. A
        // card whose unit is gone is left as it is.
        foreach (var (index, card) in _loadedCards)
        {
            var unit = FindUnit(index);
            if (unit == null)
                continue;

            if (unit.IsNeedPlayHealAnimation)
            {
                bool wasDead = unit.CurrentHealh == 0; // Until the reset, this is the health before the healing.
                if (wasDead)
                    card.Widget.PlayResurrectAnimation();
                // Has to come after the check for death and before the bar is animated. For a unit
                // healed from 0 to 40, the check sees 0 and the bar then runs to 40.
                unit.ResetHealthAnimation();
                card.Widget.AnimateHpBar(unit.CurrentHealh);
            }
            else
            {
                card.Bar.SetValue(unit.CurrentHealh);
                card.Widget.SetDeadState(unit.CurrentHealh == 0);
            }
        }
    }

    void ClearSelectedUnit(ClearSelectedLabyrinthUnitSignal signal)
    {
        // The selection is cleared before the refresh, so that cards reading it while they are
        // rebuilt find no selected unit.
        _cache.AddCacheData(UIConst.SELECTED_LABYRINTH_UNIT_CACHE_NAME, data: null);
        _unitsSpawner.ForceRefresh();
    }

    void RequestToServer(RequestToServerSignal signal)
    {
        // The squad and the bounties are refreshed after the request has finished; its other
        // states are ignored.
        if (signal.RequestState != RequestToServerSignal.RequestStates.Finished)
            return;

        switch (signal.RequestName)
        {
            // Needs no refresh of cards or bounties, but still reaches the UI update after the
            // switch.
            case RemoteEventName.labyrinth_get_reward:
                break;
            case RemoteEventName.labyrinth_fountain
            or RemoteEventName.labyrinth_heal_unit
            or RemoteEventName.labyrinth_resurrect_unit:
                _unitsSpawner.ForceRefresh();
                ShowHealth();
                break;
            case RemoteEventName.labyrinth_add_unit:
                _unitsSpawner.ForceRefresh();
                break;
            case RemoteEventName.labyrinth_get_bounty:
                _unitsSpawner.ForceRefresh();
                _bountiesSpawner.ForceRefresh();
                break;
            default:
                // Returns instead of breaking, so that requests unrelated to these elements do not
                // cause a UI update.
                return;
        }
        Raise(UPDATE_LABYRINTH_UI);
    }

    // ---- the selected cell ----

    void CellSelected()
    {
        var cell = Run.SelectedCell;
        if (cell == null)
            return;

        // Also resets _openTooltip to null, so a distant cell without a visible type marker ends
        // up with no tooltip instead of the previous cell's.
        HideTooltips();
        // A near cell gets the battle tooltip or the general one. A distant cell gets just a
        // description, and that only if its type marker is visible: a distant battle cell with a
        // marker is described, but does not get the battle tooltip.
        if (cell.IsNear)
            _openTooltip = cell is BattleLabyrinthCell ? _battleTooltipSpawner : _cellTooltipSpawner;
        else if (cell.IsTypeMarkerVisible())
            _openTooltip = _descriptionTooltipSpawner;
        _openTooltip?.ShowTooltip();

        PlaceMarker();
        Raise(UPDATE_LABYRINTH_UI);
    }

    protected override void LateFrame()
    {
        PlaceMarker(); // Late in the frame, otherwise it would lag behind the camera.
        HideOtherTooltips(); // In every frame, because a tooltip that is still fading in ignores it.
    }

    void PlaceMarker()
    {
        // If the selected cell, its behaviour or the camera is missing, the marker stays where it
        // was.
        if (Run?.SelectedCell?.LabyrinthCellBehaviour.OrNull() is { } cell && Dungeon?.GetUsedCamera() is { } camera)
            _cellMarkerTransform.MoveOverWorldPoint(cell.GetInteractableContainer().Position, camera);
    }

    public void TapBeside() => Raise(LABYRINTH_HIDE_CELL_INFO);

    void HideCellInfo()
    {
        // Unlike HideTooltips alone, this also gives up the selection in the controller, so
        // PlaceMarker no longer follows the cell.
        _labyrinthController.DeselectCell();
        HideTooltips();
    }

    void HideTooltips()
    {
        // With null here, no spawner equals _openTooltip, so the next call hides all three.
        _openTooltip = null;
        HideOtherTooltips();
    }

    void HideOtherTooltips()
    {
        Hide(_battleTooltipSpawner);
        Hide(_cellTooltipSpawner);
        Hide(_descriptionTooltipSpawner);

        void Hide(TooltipSpawner tooltip)
        {
            if (tooltip != _openTooltip)
                tooltip.HideTooltip();
        }
    }

    public void MoveToCellClicked()
    {
        _labyrinthController.MoveToSelectedCell();
        // Hides the tooltips without deselecting the cell here; the controller has already been
        // told to move.
        HideTooltips();
    }

    public void GoToShop()
    {
        // The category is selected before the shop is asked to open, so that it can open on it.
        _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_CURRENCY_ID);
        HideTooltips();
        Raise(SHOW_SHOP_SCREEN_VIEW);
    }

    /// <summary>
    /// Holds the two components of a card, so that health updates need not search the card's
    /// objects again.
    /// </summary>
    sealed record Card(ProgressBarComponent Bar, LabyrinthUnitWidget Widget);
}
