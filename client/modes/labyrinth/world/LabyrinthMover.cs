namespace Korvo.Game.Labyrinth;

using System.Numerics;
using Korvo.Const;
using Korvo.Engine;
using Korvo.GameInput.Raycast;

/// <summary>Lets the player drag the camera along the dungeon, from its first column to its last.</summary>
public sealed class LabyrinthMover : Component
{
    /// <summary>The distance from the camera to the paths.</summary>
    const float Distance = 15;

    /// <summary>The width of the cave on each side of the grid, in cells.</summary>
    const float Border = DungeonPlan.ExtraCaveCells / 2;

    const float HalfCell = 0.5f;
    const float DragZoneDepth = 9.66f;

    [Authored]
    Transform _cameraTransform;

    [Authored]
    Transform _leftCameraThreshold;

    [Authored]
    Transform _rightCameraThreshold;

    [Authored]
    BoxCollider _moveCollider;
    bool _isPressed;

    /// <summary>
    /// The position that was last chosen for the camera. <see cref="MoveCamera"/> moves it there. Null after a drag.
    /// </summary>
    Vector3? _lastPosition;

    /// <summary>The point on the floor where the drag began. It stays under the pointer.</summary>
    Vector3 _initialPosition;
    Camera _usedCamera;
    int _columnsCount;

    /// <summary>The <see cref="VisibleHalfWidth"/> for which the limits were calculated.</summary>
    float _halfWidth;

    public Camera GetCamera() => _usedCamera ??= _cameraTransform.Object.GetComponentInChildren<Camera>();

    protected override void Created() => GetCamera();

    // ---- limits ----

    public void SetSize(int columnsCount)
    {
        _columnsCount = columnsCount;
        UpdateLimits();
        SetCameraToposition(Left);
    }

    /// <summary>Half of the visible width, measured at the paths.</summary>
    float VisibleHalfWidth
    {
        get
        {
            var camera = GetCamera();
            return camera.PixelSize.X
                / camera.PixelSize.Y
                * MathF.Tan(float.DegreesToRadians(camera.Fov / 2))
                * Distance;
        }
    }

    void UpdateLimits()
    {
        _halfWidth = VisibleHalfWidth;
        float left = _halfWidth - HalfCell - Border;
        float right = left + _columnsCount + 2 * Border - 2 * _halfWidth;

        // A dungeon that fits the screen is centred.
        if (right < left)
        {
            right = (left + right) / 2;
            left = right;
        }

        SetX(_leftCameraThreshold, left);
        SetX(_rightCameraThreshold, right);
        // The zone in which the player can drag. It ends a little before the edges of the cave.
        _moveCollider.Size = new(_columnsCount + Border, 0, DragZoneDepth);
        _moveCollider.Center = new(_columnsCount * 0.5f, 0, 0);

        static void SetX(Transform threshold, float x) =>
            threshold.LocalPosition = threshold.LocalPosition with { X = x };
    }

    Vector3 Left => _leftCameraThreshold.Position;
    Vector3 Right => _rightCameraThreshold.Position;

    float GetFraction(float x) => Right.X == Left.X ? 0 : (x - Left.X) / (Right.X - Left.X);

    /// <summary>
    /// Chooses a position on the line between the limits. <see cref="MoveCamera"/> then moves the camera there.
    /// </summary>
    /// <param name="fraction">From 0 at the left end to 1 at the right.</param>
    void UpdateCamera(float fraction) => _lastPosition = Vector3.Lerp(Left, Right, Math.Clamp(fraction, 0, 1));

    void MoveCamera() => _cameraTransform.Position = _lastPosition.Value;

    public Vector3 Center => _cameraTransform.Position;

    public void SetCameraToposition(Vector3 globalCelPosition)
    {
        UpdateCamera(GetFraction(globalCelPosition.X));
        MoveCamera();
    }

    // ---- dragging ----

    public bool IsHeld => _isPressed;

    public void InputOnPressed(List<RaycastObj> hits)
    {
        bool isOnInterface = hits.Exists(hit => hit.raycastObjectType == RaycastObjectType.UIObject);
        var floorHit = hits.FindFirstOnLayer(LayersConst.CITY_MOVE_ZONE_LAYER);
        if (isOnInterface || floorHit == null)
            return;

        _isPressed = true;
        _lastPosition = _cameraTransform.Position;
        _initialPosition = floorHit.point;
    }

    /// <summary>Called once in each frame while the pointer is held.</summary>
    public void InputOnDragged(List<RaycastObj> hits)
    {
        var floorHit = hits.FindFirstOnLayer(LayersConst.CITY_MOVE_ZONE_LAYER);
        if (!_isPressed || floorHit == null)
            return;

        // Moves the camera from its last position, so that the point where the drag began is under the pointer again.
        float distance = _initialPosition.X - floorHit.point.X;
        UpdateCamera(GetFraction(_lastPosition.Value.X + distance));
    }

    public void InputOnReleased()
    {
        _isPressed = false;
        _lastPosition = null;
    }

    protected override void Frame()
    {
        bool isResized = _columnsCount > 0 && _halfWidth != VisibleHalfWidth;
        if (isResized)
        {
            UpdateLimits();
            SetCameraToposition(_cameraTransform.Position); // Moves the camera back between the new limits.
        }
        else if (_isPressed)
        {
            MoveCamera();
        }
    }
}
