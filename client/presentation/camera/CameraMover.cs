namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Const;
using Korvo.Engine;
using Korvo.GameInput.Raycast;

/// <summary>Lets the player drag the camera sideways between two points. The ground stays under the pointer.</summary>
public sealed class CameraMover : Component
{
    const float ScrollTime = 0.25f;

    /// <summary>The point with the smaller X position.</summary>
    [Authored("left")]
    CameraPointType _minPoint;

    [Authored("right")]
    CameraPointType _maxPoint;

    CameraDirectorData _pointsData;
    AspectPointData _leftData;
    AspectPointData _rightData;
    Camera _cameraComponent;
    Transform _cameraTransform;
    bool _isPressed;

    /// <summary>
    /// The position to which the player has dragged the camera; null if he does not drag it, or while it scrolls.
    /// </summary>
    Vector3? _lastPosition;

    /// <summary>The point on the ground that stays under the pointer.</summary>
    Vector3 _initialPosition;

    /// <summary>The last scroll.</summary>
    Tween _animationSequence;

    public void Init(CameraDirectorData pointsData, Camera cameraComponent)
    {
        _pointsData = pointsData;
        _cameraComponent = cameraComponent;
        _cameraTransform = cameraComponent.Transform;
        if (!TryFindEndPoints())
            return;

        float fraction = GetFraction(_cameraTransform.Position.X);
        TurnCamera(fraction);
        _cameraTransform.Position = GetPosition(fraction);
    }

    // Called for each drag and scroll, because the aspect ratio of the window may have changed.
    bool TryFindEndPoints()
    {
        _leftData = _pointsData.OrNull()?.GetPoint(_minPoint)?.GetScreenPose();
        _rightData = _pointsData.OrNull()?.GetPoint(_maxPoint)?.GetScreenPose();
        return _leftData != null && _rightData != null;
    }

    /// <summary>Converts an X position in the world to a fraction: 0 at the left end, 1 at the right.</summary>
    float GetFraction(float x)
    {
        float width = _rightData.Position.X - _leftData.Position.X;
        return width == 0 ? 0 : Math.Clamp((x - _leftData.Position.X) / width, 0, 1);
    }

    Vector3 GetPosition(float fraction) => Vector3.Lerp(_leftData.Position, _rightData.Position, fraction);

    /// <summary>Applies the rotation and the field of view that belong to a position.</summary>
    void TurnCamera(float fraction)
    {
        _cameraTransform.Euler = Vector3.Lerp(_leftData.Rotation, _rightData.Rotation, fraction);
        _cameraComponent.Fov = float.Lerp(_leftData.FOV, _rightData.FOV, fraction);
    }

    // ---- dragging ----

    public void InputOnPressed(List<RaycastObj> raycastObjects)
    {
        // Ignores the press while a screen hides the world, because the player is dragging something else.
        bool isWorldHidden = _cameraComponent.CullingMask == 0;
        if (isWorldHidden || raycastObjects.Exists(hit => hit.raycastObjectType == RaycastObjectType.UIObject))
            return;

        var groundHit = raycastObjects.FindFirstOnLayer(LayersConst.CITY_MOVE_ZONE_LAYER);
        if (groundHit == null || !TryFindEndPoints())
            return;

        _isPressed = true;
        _lastPosition = _cameraTransform.Position;
        _initialPosition = groundHit.point;
    }

    /// <summary>Called once in each frame while the pointer is held.</summary>
    public void InputOnDragged(List<RaycastObj> raycastObjects)
    {
        var groundHit = raycastObjects.FindFirstOnLayer(LayersConst.CITY_MOVE_ZONE_LAYER);
        if (!_isPressed || groundHit == null)
            return;

        if (IsAnimationInProcess())
        {
            // The drag begins when the scroll has ended. Otherwise, the camera would jump back then.
            _lastPosition = null;
            _initialPosition = groundHit.point;
            return;
        }

        // Moves the camera so that the point where the drag began is under the pointer again.
        float distance = _initialPosition.X - groundHit.point.X;
        float fraction = GetFraction((_lastPosition ?? _cameraTransform.Position).X + distance);
        _lastPosition = GetPosition(fraction);
        TurnCamera(fraction);
    }

    public void InputOnReleased()
    {
        _isPressed = false;
        _lastPosition = null;
    }

    protected override void Frame()
    {
        if (_lastPosition is { } position)
            _cameraTransform.Position = position;
    }

    // ---- scrolling ----

    /// <summary>
    /// Scrolls to an X position in the world, or as near to it as the ends allow. Does not change the rotation and the
    /// field of view, which are the same at both ends of our city. If an earlier scroll is still running, it has no
    /// effect, because each frame sets the position of the later one last.
    /// </summary>
    public void ScrollToPosition(float newPosition)
    {
        if (!TryFindEndPoints())
            return;

        var end = GetPosition(GetFraction(newPosition));
        _animationSequence = _cameraTransform.MoveTo(end, ScrollTime, Ease.OutCubic);
    }

    public bool IsAnimationInProcess() => _animationSequence is { IsPlaying: true };

    public void StopAnimations() => _animationSequence?.Kill();

    protected override void Destroyed() => StopAnimations();
}
