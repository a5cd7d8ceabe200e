namespace Korvo.Battle.UnitSpawn;

using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Battle.WorldSpace;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.GameInput.DragAndDrop;
using Korvo.Presentation;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;
using Korvo.UI.Widgets;

/// <summary>
/// Creates the ghosts of a battle, with which the player places his heroes, and sends requests to the server when he
/// moves them. The server decides. The checks here only determine which request is sent, and what is shown until the
/// reply arrives. Other parts of this class handle the drags, and the restrictions by the tutorial.
/// </summary>
public sealed partial class GhostsController : Component
{
    [Authored("ghost")]
    ContentReference _ghostTemplate;

    readonly List<GhostUnit> _ghosts = [];
    readonly Dictionary<string, GhostCardController> _ghostsCard = [];
    ResourceTask<Template> _template;
    bool _isCanDragGhosts = true;

    PlayerBattleUnitSpawner _spawner;
    BattleMessenger _battleMessenger;
    CacheDataController _cacheDataController;
    IGridManager _gridManager;
    CameraDirector _cameraDirector;
    RoundController _roundController;
    UnitsInBattle _unitsInBattle;
    BattleInviteCallbackModel _invite;
    NotificationController _notifications;
    SpecialReactiveProperty<NotificationSpawner> _toastSpawner;

    public event Action<GhostUnit, GhostDragble> OnGhostCreated;

    /// <summary>The ghost that is being dragged; null if none is.</summary>
    public GhostUnit CurrentGhost { get; private set; }
    public IReadOnlyList<GhostUnit> Ghosts => _ghosts;

    [Inject]
    void Construct(
        PlayerBattleUnitSpawner spawner,
        BattleMessenger battleMessenger,
        CacheDataController cacheDataController,
        IGridManager gridManager,
        CameraDirector cameraDirector,
        RoundController roundController,
        UnitsInBattle unitsInBattle,
        BattleInviteCallbackModel invite,
        NotificationController notifications,
        SpecialReactiveProperty<NotificationSpawner> toastSpawner
    )
    {
        _spawner = spawner;
        _battleMessenger = battleMessenger;
        _cacheDataController = cacheDataController;
        _gridManager = gridManager;
        _cameraDirector = cameraDirector;
        _roundController = roundController;
        _unitsInBattle = unitsInBattle;
        _invite = invite;
        _notifications = notifications;
        _toastSpawner = toastSpawner;
        battleMessenger.Subscribe<BattleTryStartBattle>(_ => ClosePlacement());
        battleMessenger.Subscribe<BattleStartAnswerSignal>(answer =>
        {
            if (!answer.IsCorrect)
                ReopenPlacement(answer.Error);
        });
        battleMessenger.Subscribe<BattleStatusSignal>(BattleStatusChanged);
    }

    protected override void Created() =>
        _template = ResourceManager.Instance.Load<Template>(_ghostTemplate).AddTo(Object);

    // ---- start and end of the placement ----

    void BattleStatusChanged(BattleStatusSignal signal)
    {
        if (signal.BattleStatus == BattleStatus.WaitingForOpponent) // the time for placing heroes, in any battle
        {
            OpenPlacement();
        }
        else if (signal.BattleStatus == BattleStatus.UpdateStart && _isCanDragGhosts)
        {
            // Ends the placement here too, because a fight can start without a request by the player: when the time is
            // up, or when he returns to a battle.
            ClosePlacement();
        }
    }

    void ReopenPlacement(string refusal)
    {
        _notifications.ShowToast(refusal);
        OpenPlacement();
    }

    void OpenPlacement()
    {
        _isCanDragGhosts = true;
        SetGhostsInHandActive(true);
    }

    void ClosePlacement()
    {
        _isCanDragGhosts = false;
        CancelSelection(); // Also enables the cards.
        SetGhostsInHandActive(false);
    }

    /// <summary>Selects the card of a hero; null selects none.</summary>
    public void SelectCard(UnitDeckSlotModel slot) =>
        _cacheDataController.AddCacheData(UIConst.SELECTED_BATTLE_UNIT_CACHE_NAME, slot);

    /// <summary>
    /// Deselects the card and ends the drag, when the player cancels or may not place heroes any more.
    /// </summary>
    public void CancelSelection()
    {
        SelectCard(null);
        ClearCurrentGhost();
    }

    /// <summary>
    /// Ends the drag, if there is one, and enables the cards again. The hero returns to his card, unless he was on the
    /// field before. The selected card stays selected.
    /// </summary>
    public void ClearCurrentGhost()
    {
        if (CurrentGhost is { } ghost)
        {
            CurrentGhost = null;
            HideSwapCandidate();
            _battleMessenger.RaiseEvent(new BattleUnitDragEndSignal(ghost.PlayerUnit));
            if (!ghost.IsGhostOnField)
                RemoveUnit(ghost.UnitId, ghost);
            ghost.GhostDragble.IsDragble.Value = false; // ends the drag
        }
        SetGhostsInHandActive(true);
    }

    /// <summary>Enables or disables the cards of all heroes. The tutorial can keep some of them disabled.</summary>
    public void SetGhostsInHandActive(bool active)
    {
        foreach (var ghost in _ghosts)
            ghost.PlayerUnit.IsActive = active && (ghost.IsTutorialActive ?? true);
    }

    // ---- creating ghosts ----

    /// <summary>Creates a ghost for each card, at once or as soon as the template has loaded.</summary>
    public void CreateGhosts(List<UnitDeckSlotModel> slots, Action onCreated)
    {
        if (_template.Handle.Result != null)
            Create();
        else
            _template.OnLoadComplete += task =>
            {
                if (IsAlive && task.Handle.Result != null)
                    Create();
            };

        void Create()
        {
            slots.ForEach(CreateGhost);
            onCreated();
        }
    }

    void CreateGhost(UnitDeckSlotModel slot)
    {
        if (!slot.IsUnitExist || IsGhostCreated(slot.Id))
            return;

        var ghost = _template.Handle.Result.Instantiate(new(Transform)).GetComponent<GhostUnit>();
        ghost.Setup(slot.Id, slot);
        SetupGhost(ghost);
        OnGhostCreated?.Invoke(ghost, ghost.GhostDragble);
        _ghosts.Add(ghost);
    }

    /// <summary>Connects the ghost with the player's drags.</summary>
    void SetupGhost(GhostUnit ghost)
    {
        var dragble = ghost.GhostDragble;
        ghost.IsDragTimeout.Subscribe(isLocked => ghost.PlayerUnit.IsDragTimeout = isLocked);
        dragble.IsMayDrag += () => CurrentGhost == ghost || CurrentGhost == null && CanPickUp(ghost);

        dragble.IsDragble.OnlySubscribe(isDragged =>
        {
            if (isDragged)
                OnDragStarted(ghost);
            else
                OnDragEnded();
            if (_roundController.CurrentRoundData is { } round)
                _cameraDirector.MoveToPosition(
                    isDragged ? round.PointTakeGhost : round.PointPrepare,
                    isCanInterrupt: true
                );
        });
        dragble.GhostCell.OnlySubscribe(cell => OnDraggedOver(ghost, cell));
        dragble.OnGhostDrop += (cell, startCell, isMayDrop, isUI) => OnDropped(ghost, cell, startCell, isMayDrop, isUI);
    }

    bool CanPickUp(GhostUnit ghost) =>
        !ghost.IsDragTimeout.Value
        && _isCanDragGhosts
        && !_tutorialDisableDragGhost
        && (string.IsNullOrEmpty(_tutorialActiveHero) || _tutorialActiveHero == ghost.PlayerUnit.UnitTemlate);

    // ---- finding ghosts ----

    public bool IsGhostCreated(string id) => GetGhostUnitByUid(id) != null;

    public GhostUnit GetGhostUnitByUid(string unitId) => _ghosts.Find(ghost => ghost.UnitId == unitId);

    /// <summary>The ghost of a hero with this class who is not on the field.</summary>
    [Unused]
    public GhostUnit GetGhostByClass(string className) =>
        _ghosts.Find(ghost => !ghost.IsGhostOnField && ghost.PlayerUnit.ClassRole?.UnitClass == className);

    /// <summary>The ghost of a hero with this template who is on the field.</summary>
    [Unused]
    public GhostUnit GetGhostUnitByName(string heroName) =>
        _ghosts.Find(ghost => ghost.IsGhostOnField && ghost.PlayerUnit.UnitTemlate == heroName);

    [Unused]
    public SceneObject GetGhostOnFieldByName(string heroName) => GetGhostUnitByName(heroName)?.BattleUnit;

    /// <summary>The ghost on this cell, ignoring the given one; null if there is none.</summary>
    public GhostUnit GetGhostInPosition(GhostUnit ghost, GridPosition cell) =>
        _ghosts.FindLast(other =>
            other != ghost && other.IsGhostOnField && _gridManager.GetCellPosition(other.Transform.Position) == cell
        );

    public void SetGhostCard(string unitId, GhostCardController card) => _ghostsCard[unitId] = card;

    public GhostCardController GetGhostCard(string unitId) => _ghostsCard.GetValueOrDefault(unitId);
}
