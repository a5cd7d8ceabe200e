namespace Korvo.GameInput.DragAndDrop;

using System.Numerics;
using Korvo.Const;
using Korvo.Engine;
using Korvo.GameInput.Raycast;

/// <summary>Follows the ground under the pointer, even if other objects are in front of it.</summary>
public class GroundDragble : ThreeDDragble
{
    /// <summary>The object that is moved: this one, unless another one is set.</summary>
    [Authored("moves"), Optional]
    protected Transform _dragObject
    {
        get => field ?? Transform;
        private set;
    }
    protected RaycastObj _groundRaycast;

    /// <summary>The offset from the ground under the pointer to the position of the object.</summary>
    protected Vector3 _grabOffset;

    public override SceneObject DragbleObject => _dragObject.Object;

    [Unused]
    public void SetDragObject(Transform transform) => _dragObject = transform;

    protected override void UpdateData(RaycastObj hit)
    {
        base.UpdateData(hit);
        _groundRaycast = RaycastController.RaycastsHit.FindFirstOnLayer(LayersConst.GROUND_LAYER);
        _position = _groundRaycast == null ? Vector3.NegativeInfinity : _groundRaycast.point + _grabOffset;
    }

    protected override void TouchDownInner(RaycastObj hit) => TouchHoldInner(hit);

    protected override void TouchHoldInner(RaycastObj hit)
    {
        if (_groundRaycast != null)
            _dragObject.Position = _position;
    }

    protected override bool IsDropSuccess(RaycastObj hit) => _groundRaycast != null;
}
