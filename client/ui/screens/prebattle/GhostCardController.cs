namespace Korvo.UI.Widgets;

using Korvo.Battle.Model;
using Korvo.Battle.UI;
using Korvo.Battle.UnitSpawn;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.GameInput.DragAndDrop;

/// <summary>
/// The card of a hero before a round. The player places the hero by dragging him out of the card, or by tapping the
/// card and then a cell. Until then, the hero is represented by a ghost. A press on the card selects the ghost. It
/// becomes the controller's current ghost when it follows the pointer.
/// </summary>
public sealed class GhostCardController : Component, IPointerDown, IPointerUp
{
    [Authored]
    SubDataViewModel _subData;

    /// <summary>Shown while the player is dragging the hero.</summary>
    [Authored]
    SceneObject _ghostSelectedBackground;

    [Authored]
    RawImage _avatarImageColor;

    [Authored]
    Color _avatarInactiveColor;
    Color _avatarActiveColor = Color.White;

    [Authored]
    float _desaturate = 0.5f;

    [Unused]
    bool _ignoreDesaturateUpdate;

    [Authored]
    GhostIndicator _indicator;

    GhostsController _ghostController;
    GhostUnit _ghost;

    /// <summary>The tutorial's pointer at this card.</summary>
    [Unused]
    ResourceTask<SceneObject> _selectionButtonTask;

    [Inject]
    void Construct(GhostsController ghostController) => _ghostController = ghostController;

    public string unitId => (_subData.Object as UnitDeckSlotModel)?.Id ?? "";

    protected override void Started()
    {
        if (_ghostController.GetGhostUnitByUid(unitId) is { } ghost)
            GhostCreated(ghost, ghost.GhostDragble);
        else
            _ghostController.OnGhostCreated += GhostCreated;
    }

    protected override void Destroyed() => _ghostController.OnGhostCreated -= GhostCreated;

    void GhostCreated(GhostUnit ghostUnit, GhostDragble ghost)
    {
        if (ghostUnit.UnitId != unitId)
            return;

        _ghostController.OnGhostCreated -= GhostCreated;
        _ghost = ghostUnit;
        ghost.IsDragble.Subscribe(_ghostSelectedBackground.SetActive).AddTo(Object);
        ghostUnit.PlayerUnit.IsVisible.Subscribe(SetAvatarTransparency).AddTo(Object);
        ghostUnit.PlayerUnit.UnitHP.Subscribe(_indicator.UpdateHP).AddTo(Object);
        _ghostController.SetGhostCard(unitId, this);
    }

    /// <summary>Greys out the picture while the hero is being dragged or is on the field.</summary>
    void SetAvatarTransparency(bool isVisible)
    {
        _avatarImageColor.Color = isVisible ? _avatarActiveColor : _avatarInactiveColor;
        if (!_ignoreDesaturateUpdate)
            _avatarImageColor.Gray = isVisible ? 0 : _desaturate;
    }

    [Unused]
    public void CreateSelectionObject(GhostUnit ghostUnit) =>
        _selectionButtonTask ??= ResourceManager.Instance.Instantiate("GhostCardPointer", new(Transform)).AddToSelf();

    [Unused]
    public void DisableSelectionObject(GhostUnit ghostUnit)
    {
        _selectionButtonTask?.Release();
        _selectionButtonTask = null;
    }

    // ---- the pointer ----

    /// <summary>
    /// Selects the hero's ghost. The interface handles a press before the world does, so the same press can already
    /// drag the ghost.
    /// </summary>
    public void OnPointerDown(PointerEvent e)
    {
        if (!_ghost || _ghostController.CurrentGhost == _ghost)
            return;

        if (_ghostController.CurrentGhost)
            _ghostController.CancelSelection();
        if (_ghost.PlayerUnit.IsCanDrag.Value && _ghost.GhostDragble.IsActive)
            _ghostController.SelectCard(_ghost.PlayerUnit);
    }

    /// <summary>
    /// Deselects the ghost if the press has only scrolled the list of cards. Waits for two frames, because
    /// <see cref="GhostClicked"/> needs the selection in the next one.
    /// </summary>
    public void OnPointerUp(PointerEvent e) => Clock.AfterFrames(2, DeselectUnlessDragged, this);

    void DeselectUnlessDragged()
    {
        if (PlayerInput.IsPointerHeld)
            Clock.NextFrame(DeselectUnlessDragged, this); // A drag of the list has ended the press on the card early.
        else if (_ghost is { IsSelected: true } && !_ghostController.CurrentGhost)
            _ghostController.CancelSelection();
    }

    public void GhostClicked()
    {
        if (UiInput.IsDoubleClick)
            return; // Otherwise the hero would be picked up and put back at once.

        // In this frame, the hero would still be dropped by the release of the pointer.
        Clock.NextFrame(PickUpOrPutBack, this);
    }

    void PickUpOrPutBack()
    {
        if (!_ghost)
            return;

        if (_ghostController.CurrentGhost == _ghost)
            _ghostController.CancelSelection();
        else if (_ghost.IsSelected)
            _ghost.GhostDragble.Selected(); // The hero follows the pointer from now on.
    }
}
