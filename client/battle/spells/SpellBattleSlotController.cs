namespace Korvo.Battle.BattleSlot;

using System.Numerics;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Battle.UnitSpawn;
using Korvo.Battle.WorldSpace;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.GameInput.DragAndDrop;
using Korvo.GameInput.Raycast;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Presentation;
using Korvo.UI;

/// <summary>
/// Lets the player aim a selected spell. A mark follows the pointer over the arena, and the spell is cast where the
/// mark is dropped.
/// </summary>
public sealed class SpellBattleSlotController : BaseBattleSlotController
{
    readonly SpellDragble _mark;
    readonly BattleMapSettings _mapSettings;
    readonly CameraDirector _cameraDirector;
    readonly RoundController _roundsController;
    readonly RaycastController _raycastController;

    /// <summary>
    /// The spell that was selected last. It stays set when the selection has ended, because <see cref="OnSpellDrop"/>
    /// is raised later.
    /// </summary>
    SpellDeckSlotModel _spellSlot;

    public SpellBattleSlotController(
        RemoteCommunication remoteCommunication,
        UIMessenger uiMessenger,
        CacheDataController cacheDataController,
        IGridManager gridManager,
        BattleMessenger battleMessenger,
        BattleEventsController battleEventsController,
        GameMessenger gameMessenger,
        SpellDragble mark,
        BattleMapSettings mapSettings,
        CameraDirector cameraDirector,
        RoundController roundsController,
        RaycastController raycastController
    )
        : base(
            remoteCommunication,
            uiMessenger,
            cacheDataController,
            gridManager,
            battleMessenger,
            battleEventsController,
            gameMessenger
        )
    {
        _mark = mark;
        _mapSettings = mapSettings;
        _cameraDirector = cameraDirector;
        _roundsController = roundsController;
        _raycastController = raycastController;
        mark.OnDrop += MarkDropped;
        mark.OnDragging += MarkDragged;
        mark.OnCancel += MarkCanceled;
    }

    public event Action<SpellDeckSlotModel, Vector3> OnSpellDragging;
    public event Action<SpellDeckSlotModel, Vector3> OnSpellDrop;

    /// <summary>Raised when the spell is dropped where it cannot be cast, such as on its card after a tap.</summary>
    public event Action OnSpellCancel;

    public override DeckSlotType SlotType => DeckSlotType.Spell;

    protected override void SlotSelectedInner()
    {
        // Shows the whole field, even if the camera is still moving elsewhere.
        _cameraDirector.MoveToPosition(_roundsController.CurrentRoundData.PointTakeGhost, isCanInterrupt: true);
        _spellSlot = (SpellDeckSlotModel)_selectedSlot;
        _mark.Subscribe(unsubscribeAfterDrop: false); // The mark follows the pointer until it is hidden.
        _mark.SetRadius(_spellSlot.Spell.Radius * _mapSettings.CellSize);
    }

    protected override void SlotUnselected()
    {
        bool wasSelected = _selectedSlot != null;
        base.SlotUnselected();
        HideMark();
        if (!wasSelected)
            return;

        // Returns to the fight, unless the camera is already moving elsewhere, such as to the next round.
        bool isAtAimingPoint =
            _cameraDirector.CurrentPoint
            is CameraPointType.BattleTakeGhost
                or CameraPointType.BattleTakeGhost_2
                or CameraPointType.BattleTakeGhost_3;
        _cameraDirector.MoveToPosition(_roundsController.CurrentRoundData.PointBattle, isCanInterrupt: isAtAimingPoint);
    }

    void MarkDragged(Vector3 position) => OnSpellDragging?.Invoke(_spellSlot, position);

    /// <summary>Ends the drag of a spell. If the player has only tapped its card, the spell stays selected.</summary>
    void MarkCanceled(AbstractDragble mark)
    {
        OnSpellCancel?.Invoke();
        if (mark.IsDragThresholdOvercome())
            Deselect();
    }

    void MarkDropped(AbstractDragble mark, Vector3 point)
    {
        var ghost = _raycastController.RaycastsHit.FindFirstOnLayer(LayersConst.GHOST_UNIT_LAYER)?.transform.Object;
        var hero = ghost?.GetComponent<GhostSpellCollider>();
        if (ghost != null && hero == null)
            VantorLog.LogImportant(
                LogCategory.BATTLE,
                "GhostMust contains ghost spell collider",
                new() { EngineContext = ghost }
            );

        if (hero != null)
            CastSlot(hero.GhostId);
        else
            CastSlot(point);

        HideMark();
        OnSpellDrop?.Invoke(_spellSlot, point);
        string gesture = mark.IsDragThresholdOvercome() ? "drag" : "click";
        VantorLog.PrecreatedLogs.DragOrClickInBattleEvent(gesture, "spell");
    }

    void HideMark()
    {
        _mark.Unsubscribe();
        _mark.Object.SetActive(false);
    }
}
