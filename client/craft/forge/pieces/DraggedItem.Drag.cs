namespace Korvo.MiniGame;

using System.Numerics;
using Korvo.Engine;

// Dragging an item, and the outline that tells the player to move it.
public sealed partial class DraggedItem
{
    const float LowerHalfPull = 0.2f;
    const float MaxSmoothDistance = 3;

    /// <summary>
    /// How quickly the item follows the pointer, as the fraction of the remaining way per second. With 100, this takes
    /// only one or two frames.
    /// </summary>
    const float MoveSpeed = 30,
        LiftSpeed = 10,
        TurnSpeed = 100;

    /// <summary>The rotation at the edge of the window, in degrees.</summary>
    const float MaxPitch = 10,
        MaxYaw = 30;

    /// <summary>How far above the pointer the item is held, in centimetres on the screen.</summary>
    [Unused]
    public float _mouseShiftUpCentimeters;

    /// <summary>
    /// The position of a dragged item. X is the offset to the side of the pointer, and Y the height above the object
    /// under the pointer. Z is the distance from the camera if there is no such object.
    /// </summary>
    [Authored]
    public Vector3 _shiftBase = new(-0.2f, 0.1f, 2.5f);

    /// <summary>The rotation of a dragged item in the middle of the window, in degrees.</summary>
    [Authored]
    public Vector3 _angles;
    float _upSmooth;
    Place _lastHoverPlace;
    bool _isGlowActive;
    PlaceType _placeToDrop;

    static int CentimetersToPixels(float centimetres) => (int)(centimetres * Device.Dpi / 2.54f);

    /// <summary>The position of the pointer in the window, from -1 to 1 on both axes.</summary>
    static Vector2 MousePositionCenterRelative
    {
        get
        {
            var pointer = PlayerInput.Pointer;
            int width = Device.Width;
            int height = Device.Height;
            return new((pointer.X - width / 2) / (width * 0.5f), (pointer.Y - height / 2) / (height * 0.5f));
        }
    }

    void FollowPointer()
    {
        var heldPoint = PlayerInput.Pointer + new Vector2(0, CentimetersToPixels(_mouseShiftUpCentimeters));
        var ray = Main.Camera.ScreenPointToRay(heldPoint);
        float maxDistance = _shiftBase.Z;
        // The ray does not hit this item, because the collider of a dragged item is disabled.
        bool isOverSomething = Physics.Raycast(ray, float.MaxValue, out var hit) && hit.Distance < maxDistance;
        var target = isOverSomething ? hit.Point : ray.GetPoint(maxDistance);
        target += MiniGameMain.Right * _shiftBase.X;

        // In the lower half of the window, the item comes closer to the camera.
        var pointer = MousePositionCenterRelative;
        if (pointer.Y < 0)
            target += MiniGameMain.Forward * (pointer.Y * LowerHalfPull);

        // Without the height, which is added again below. Otherwise, it would add up from frame to frame.
        var position = Transform.Position - Vector3.UnitY * _upSmooth;
        bool isNear = Vector3.Distance(position, target) < MaxSmoothDistance;
        position = isNear ? Vector3.Lerp(position, target, GetFrameShare(MoveSpeed)) : target;

        float height = isOverSomething ? _shiftBase.Y : 0;
        _upSmooth = float.Lerp(_upSmooth, height, GetFrameShare(LiftSpeed));
        Transform.Position = position + Vector3.UnitY * _upSmooth;

        // The item turns towards the pointer's side of the window.
        var tilt = new Vector3(pointer.Y * MaxPitch, pointer.X * MaxYaw, 0);
        var rotation = Angles.FromEuler(_angles) * Angles.FromEuler(tilt);
        Transform.Rotation = Quaternion.Lerp(Transform.Rotation, rotation, GetFrameShare(TurnSpeed));

        // How much of the remaining way the item covers in this frame.
        static float GetFrameShare(float speed) => Math.Clamp(Clock.Delta * speed, 0, 1);
    }

    /// <summary>
    /// Highlights the place under the pointer. When the pointer is released, the item lands there or returns.
    /// </summary>
    void HoverOrLand()
    {
        bool isOverPlace = SimpleRayCaster.TryGetHitComponent<Place>(out var place, out _);
        SetHoveredPlace(place);

        // The pointer can be released and pressed again in the same frame.
        bool isStillHeld = PlayerInput.IsPointerHeld && !PlayerInput.WasPointerReleased;
        if (isStillHeld)
            return;

        // ChangeHome also ends the highlight.
        if (isOverPlace && Main.IsLandingValid(this, place.Type))
            ChangeHome(place, instant: false);
        else if (_currentPlace)
            ChangeHome(_currentPlace, instant: false);
    }

    void SetHoveredPlace(Place place)
    {
        if (_lastHoverPlace && _lastHoverPlace != place)
            _lastHoverPlace.SetHovered(false);
        _lastHoverPlace = place;
        if (place)
            place.SetHovered(true);
    }

    // ---- outline ----

    public void EnableGlow(PlaceType placeType)
    {
        if (placeType == CurrentPlace)
            return;
        _placeToDrop = placeType;
        _isGlowActive = true;
        ShowOutline(show: true);
    }

    public void DisableGlow()
    {
        _isGlowActive = false;
        ShowOutline(show: false);
    }

    void ShowOutline(bool show)
    {
        foreach (var renderer in _renderersForOutline)
            if (renderer)
                renderer.Material.SetFloat("_UseOutline", show ? 1 : 0);
    }

    [Unused]
    public void SetOutlineColor(Color color)
    {
        foreach (var renderer in _renderersForOutline)
            if (renderer)
                renderer.Material.SetColor("_OutlineColor", color);
    }
}
