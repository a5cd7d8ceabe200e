namespace Korvo.Battle.UnitSpawn;

using System.Numerics;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Battle.WorldSpace;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Controllers;
using Korvo.GameInput.DragAndDrop;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// The preview of a hero, which the player places before a round. It shows a placeholder until the server has created
/// the unit, and then borrows the unit's model until the fight begins.
/// </summary>
public sealed partial class GhostUnit : Component, IPositioned
{
    // Where the hero is (PlayerUnit.Placement), and what brings him there:
    // - Held: the player drags him out of his card. The server places him at once, and creates his unit.
    // - OnField: the player drops him on a cell, or the server has placed him without the player.
    // - OnCard: he is dropped elsewhere, another hero takes his cell, the server has removed him, or the fight begins
    //   without him.
    // He is selected (IsSelected) from the tap on his card or the press on his ghost until he is dropped, or another card
    // is selected.
    // He is locked (IsDragTimeout) for a moment after the server has placed or refused him, and from his return to his
    // card until a moment after the server has removed him.

    const float DRAG_TIMEOUT = 0.25f;

    static readonly Vector3 HiddenPosition = new(-100);

    /// <summary>The parent of the placeholder.</summary>
    [Authored]
    Transform _fakeGhostParent;

    /// <summary>The parent of the unit's model, while the ghost has borrowed it.</summary>
    [Authored]
    Transform _ghostObject;

    [Authored]
    GhostDragble _ghostDragble;

    /// <summary>Shows that this hero would swap places with the dragged one. In names, a swap is a "swipe".</summary>
    [Authored]
    GhostUnitSwipeVisualizer _unitSwiper;

    [Authored]
    public EventReference LandingSoundEvent;

    [Authored]
    public EventReference DeleteSoundEvent;

    [Authored]
    public EventReference PickupSoundEvent;

    BattleMessenger _battleMessenger;
    IGridManager _gridManager;
    ModelLoader _modelLoader;
    RemoteBattleModel _battleModel;

    /// <summary>The hero's unit; null until the server has created it, and while he is on his card.</summary>
    IBattleUnit _battleUnit;

    /// <summary>Whether the server has just placed the hero.</summary>
    bool _isDragTimeoutCreate;

    /// <summary>Whether the server is removing the hero, or has just done so.</summary>
    bool _isDragTimeoutRemove;

    /// <summary>
    /// Whether the player has selected this hero. False when a placement begins with the hero on the field.
    /// </summary>
    bool _isUnitWasSelected;

    public event Action<GhostUnit> OnConvertToGhost;
    public event Action<GhostUnit> OnConvertToUnit;
    public event Action<GhostUnit> OnGhostSelected;
    public event Action<GhostUnit> OnGhostUnselected;
    public event Action<GhostUnit> OnSetGhostActive;
    public event Action<GhostUnit> OnUnsetGhostActive;
    public event Action<GhostUnit> OnSwipeModeShow;
    public event Action<GhostUnit> OnSwipeModeHide;
    public event Action<GhostUnit> OnGhostInitComplete;

    /// <summary>The placeholder has loaded.</summary>
    public event Action<GhostUnit> OnFakeGhostLoaded;

    public string UnitId { get; private set; }
    public UnitDeckSlotModel PlayerUnit { get; private set; }
    public GhostDragble GhostDragble => _ghostDragble;
    public Transform FakeGhostParent => _fakeGhostParent;
    public bool IsGhostOnField => PlayerUnit.IsOnField.Value;
    public bool IsUnitCreated => _battleUnit != null;
    public bool IsSelected { get; private set; }

    /// <summary>Whether the tutorial allows the player to use this hero; null if there is no restriction.</summary>
    [Unused]
    public bool? IsTutorialActive { get; private set; }

    public SpecialReactiveProperty<bool> IsDragTimeout { get; } = new(false);
    public Vector3 Position => _battleUnit?.Position ?? Transform.Position;

    [Unused]
    public SceneObject BattleUnit => _battleUnit?.BodyNode.Object;

    [Inject]
    void Constructor(
        ModelLoader modelLoader,
        IGridManager gridManager,
        BattleMessenger battleMessenger,
        RemoteBattleModel battleModel
    )
    {
        _modelLoader = modelLoader;
        _gridManager = gridManager;
        _battleMessenger = battleMessenger;
        _battleModel = battleModel;
    }

    protected override void Created()
    {
        _placeholder = new(_fakeGhostParent);
        Transform.Position = HiddenPosition;
        _battleMessenger.Subscribe<ServerStartRoundSignal>(OnRoundStarted).AddTo(Object);
        _battleMessenger.Subscribe<UpdateBattleModelSignal>(OnModelUpdated).AddTo(Object);
        _battleMessenger.Subscribe<BattleUnitSpawnedCompleteSignal>(AttachUnit).AddTo(Object);
        _battleMessenger
            .Subscribe<ShowUnitSwipeSignal>(signal => SetSwapPreview(signal.UnitId, isShown: true))
            .AddTo(Object);
        _battleMessenger
            .Subscribe<HideUnitSwipeSignal>(signal => SetSwapPreview(signal.UnitId, isShown: false))
            .AddTo(Object);
        _battleMessenger.Subscribe<RemoveEntityRemoteSignal>(UnitRemoved).AddTo(Object);
        _ghostDragble.IsDragble.OnlySubscribe(OnDraggedChanged);
        _ghostDragble.OnDrag += OnPressed;
    }

    protected override void Destroyed() => _placeholder.Release();

    /// <summary>During a fight, the ghost follows the hero, so that spells can be dropped on him.</summary>
    protected override void Frame()
    {
        if (_battleUnit is { IsPositionControlledByGhost: false } hero)
            Transform.Position = hero.IsAlive.Value ? hero.Position : HiddenPosition;
    }

    public void Setup(string id, UnitDeckSlotModel slot)
    {
        UnitId = id;
        PlayerUnit = slot;
        CreateFakeUnit(slot.ModelToLoad, slot.IsWoman);
    }

    // ---- dragging ----

    /// <param name="withSubscribe">Whether a press anywhere drags the hero, not only a press on his ghost.</param>
    public void GhostSelect(bool withSubscribe)
    {
        if (IsSelected)
            return;
        if (withSubscribe)
            _ghostDragble.Subscribe(unsubscribeAfterDrop: false);
        _isUnitWasSelected = true;
        IsSelected = true;
        _battleUnit?.IsRotationControlledByGhost = true;
        OnGhostSelected?.Invoke(this);
    }

    /// <param name="withUnsubscribe">Whether only a press on his ghost drags the hero from now on.</param>
    public void GhostUnselect(bool withUnsubscribe)
    {
        if (withUnsubscribe)
            _ghostDragble.Unsubscribe();
        IsSelected = false;
        OnGhostUnselected?.Invoke(this);
    }

    /// <summary>Called when a press has started a drag. The hero may not have left his card yet.</summary>
    void OnPressed(AbstractDragble dragble)
    {
        if (PlayerUnit.Scale.Value > 0)
            _placeholder.SetScale(PlayerUnit.Scale.Value);
        GhostSelect(withSubscribe: false);
    }

    void OnDraggedChanged(bool isDragged)
    {
        if (isDragged && !IsGhostOnField)
            PlayerUnit.Placement = HeroPlacement.Held;
        else if (!isDragged && IsGhostOnField)
            GhostUnselect(withUnsubscribe: true);
    }

    /// <summary>Called when the hero has begun to follow the pointer.</summary>
    public void OnStartDrag()
    {
        if (IsUnitCreated)
            _unitModelLoader?.DisableClothesPhysics();
    }

    /// <param name="isSuccess">False if the hero returns to his card. The cell is then null.</param>
    /// <param name="cell">The cell of a hero who comes from his card. Other heroes are already on their cells.</param>
    public void GhostDropEnd(bool isSuccess, GridPosition? cell)
    {
        if (!isSuccess)
        {
            GhostReset(); // GhostUnselect is called when the card is deselected, or when the server removes the hero.
            return;
        }

        if (!IsGhostOnField)
        {
            PlayerUnit.Placement = HeroPlacement.OnField;
            _ghostDragble.GhostCell.Value = cell.Value;
            GhostUnselect(withUnsubscribe: true);
        }

        if (!IsUnitCreated)
            return;
        _battleUnit.IsRotationControlledByGhost = false;
        _unitModelLoader?.EnableClothesPhysics();
    }

    /// <summary>
    /// Returns the hero to his card. If the server still has him on the field, he is locked until the server has
    /// removed him.
    /// </summary>
    public void GhostReset()
    {
        IsSelected = false;
        PlayerUnit.Placement = HeroPlacement.OnCard;
        Transform.Position = HiddenPosition;

        if (IsUnitCreated)
        {
            _battleUnit.IsRotationControlledByGhost = true; // The unit no longer turns to its target.
            ChangeDragTimeoutRemove(isLocked: true); // until the server has removed him
        }
        _battleUnit = null;
        _battleMessenger.RaiseEvent(new ChangeUnitIndicatorVisibleSignal(UnitId, isVisible: false));
        _placeholder.SetActive(true); // until the server creates the unit again
    }

    /// <summary>Called when the server has accepted or refused the hero. Locks him for a moment.</summary>
    public void UnitSpawnedCallback(RemoteModel reply)
    {
        ChangeDragTimeoutCreate(isLocked: true);
        Clock.After(DRAG_TIMEOUT, () => ChangeDragTimeoutCreate(isLocked: false), this);
    }

    public void ChangeDragTimeoutCreate(bool isLocked)
    {
        _isDragTimeoutCreate = isLocked;
        IsDragTimeout.Value = isLocked || _isDragTimeoutRemove;
    }

    public void ChangeDragTimeoutRemove(bool isLocked)
    {
        _isDragTimeoutRemove = isLocked;
        IsDragTimeout.Value = isLocked || _isDragTimeoutCreate;
    }

    /// <summary>Puts a hero on the field whom the server has placed, unless the player has taken him back already.</summary>
    void PlaceUnselectedHero(IBattleUnit unit)
    {
        bool isBackOnCard = _isUnitWasSelected && !IsGhostOnField;
        if (isBackOnCard)
        {
            ChangeDragTimeoutRemove(isLocked: true); // until the server has removed him
            return;
        }
        PlayerUnit.Placement = HeroPlacement.OnField;
        Clock.AfterFrames(SyncFrames, () => unit.IsRotationControlledByGhost = false, this); // He turns to his target.
    }

    // ---- the round ----

    /// <summary>
    /// Moves the hero to his position on the server, even if the player is still dragging him or has removed him too
    /// late.
    /// </summary>
    void OnRoundStarted(ServerStartRoundSignal signal)
    {
        var unit = _battleModel.UnitsInBattle.GetUnitById(UnitId);
        _battleUnit = unit is { IsLeaving: false } ? unit : null;
        if (!IsUnitCreated || !_battleUnit.RootObject)
        {
            GhostReset();
            return;
        }

        GhostDropEnd(isSuccess: true, _ghostDragble.GhostCell.Value);
        ChangeDragTimeoutRemove(isLocked: false);
        _battleMessenger.RaiseEvent(new ChangeUnitIndicatorVisibleSignal(UnitId, isVisible: true));
        ConvertToUnit();
    }

    void OnModelUpdated(UpdateBattleModelSignal signal)
    {
        if (!signal.IsNewRoundUpdate || !IsGhostOnField)
            return;

        _isUnitWasSelected = false;
        ConvertToGhost(wasSpawned: false);
    }

    void UnitRemoved(RemoveEntityRemoteSignal signal)
    {
        if (signal.Entity.Id != UnitId)
            return;

        GhostReset();
        GhostUnselect(withUnsubscribe: true);
        if (_isDragTimeoutRemove)
            Clock.After(DRAG_TIMEOUT, () => ChangeDragTimeoutRemove(isLocked: false), this);
    }

    void SetSwapPreview(string unitId, bool isShown)
    {
        if (unitId != UnitId)
            return;

        if (isShown)
        {
            _unitSwiper.Minimize();
            OnSwipeModeShow?.Invoke(this);
        }
        else
        {
            _unitSwiper.Maximize();
            OnSwipeModeHide?.Invoke(this);
        }
    }

    // ---- tutorial ----

    [Unused]
    public void SetGhostTutorialActive()
    {
        IsTutorialActive = true;
        OnSetGhostActive?.Invoke(this);
    }

    [Unused]
    public void UnsetGhostTutorialActive()
    {
        IsTutorialActive = false;
        OnUnsetGhostActive?.Invoke(this);
    }

    /// <summary>Removes the restriction. A highlight stays as it is.</summary>
    [Unused]
    public void ClearGhostTutorialActive() => IsTutorialActive = null;

    // ---- sounds ----

    public void PlayLandingSoundEvent() => Play(LandingSoundEvent);

    public void PlayDeleteSoundEvent() => Play(DeleteSoundEvent);

    public void PlayPickupSoundEvent() => Play(PickupSoundEvent);

    void Play(EventReference sound) =>
        _battleMessenger.RaiseEvent(
            new PlayAudioGroupSignal(Transform, sound, new("Impact", _placeholder.ArmorType), isTrackingEnabled: false)
        );
}
