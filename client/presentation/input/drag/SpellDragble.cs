namespace Korvo.GameInput.DragAndDrop;

using System.Numerics;
using Korvo.Const;
using Korvo.GameInput.Raycast;

/// <summary>Shows the area that a spell will hit. A press on it does not start a drag; the spell's card does.</summary>
public sealed class SpellDragble : WorldGridDragble
{
    float _radiusMult = 1;

    public event Action<Vector3> OnDragging;

    public void SetRadius(float radius) => Transform.LocalScale = new(_radiusMult * radius);

    protected override void Created() => Object.SetActive(false);

    /// <summary>
    /// If the pointer is over a hero, uses the position of the hero's feet instead of the ground behind him.
    /// </summary>
    protected override void UpdateData(RaycastObj hit)
    {
        var hits = RaycastController.RaycastsHit;
        var hero = hits.FindFirstOnLayer(LayersConst.GHOST_UNIT_LAYER);
        var ground = hits.FindFirstOnLayer(LayersConst.GROUND_LAYER);
        _grabOffset = hero == null || ground == null ? default : hero.transform.Position - ground.point;
        base.UpdateData(hit); // Adds the offset to the position on the ground.
    }

    protected override void TouchHoldInner(RaycastObj hit)
    {
        base.TouchHoldInner(hit);
        DragbleObject.SetActive(_isOnCell);
        OnDragging?.Invoke(_position);
    }

    protected override void TouchUpInner(RaycastObj hit) => DragbleObject.SetActive(false);

    /// <summary>
    /// A spell can also be dropped on a hero who is behind a card, but only after a drag, because a tap selects the
    /// card.
    /// </summary>
    protected override bool IsDropSuccess(RaycastObj hit)
    {
        var hits = RaycastController.RaycastsHit;
        if (hits.IsUnderPopup())
            return false;

        bool isOverUi = hits.FindFirstOnLayer(LayersConst.UI_LAYER) != null;
        bool isOverHero = hits.FindFirstOnLayer(LayersConst.GHOST_UNIT_LAYER) != null;
        if (isOverHero)
            return !isOverUi || IsDragThresholdOvercome();
        return !isOverUi && _isOnCell;
    }
}
