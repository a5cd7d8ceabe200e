namespace Korvo.GameInput;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Looks at the pointer once a frame and tells of presses, in pixels from the window's lower left corner.
/// </summary>
public sealed class PointerInputManager : Component
{
    /// <summary>Pixels along one axis; a press that goes further is a swipe.</summary>
    readonly float _swipeDelay = 10;
    bool _dragging;
    bool _swipeRegistered;
    Vector2 _initialPosition;
    SwipeType _swipeType;

    public event Action<Vector2> Pressed;
    public event Action<Vector2> Released;

    /// <summary>In every frame of a press, its first included, whether the pointer moves or not.</summary>
    public event Action<Vector2> Dragged;

    /// <summary>At most once in a press.</summary>
    public event Action<SwipeType> Swiped;

    // A slow frame may hold a whole tap, or the end of one press and the start of the next.
    protected override void Frame()
    {
        var position = Device.Pointer;
        if (Device.PointerDown)
        {
            if (_dragging)
                Release(position);
            Press(position);
        }
        if (!_dragging)
            return;
        if (Device.PointerHeld || Device.PointerDown)
            Hold(position);
        if (!Device.PointerHeld)
            Release(position);
    }

    void Press(Vector2 position)
    {
        _initialPosition = position;
        _swipeRegistered = false;
        _dragging = true;
        Faults.Raise(Pressed, position);
    }

    void Hold(Vector2 position)
    {
        var distance = position - _initialPosition;
        var distanceAbs = Vector2.Abs(distance);
        if (!_swipeRegistered && (distanceAbs.X > _swipeDelay || distanceAbs.Y > _swipeDelay))
        {
            _swipeRegistered = true;
            _swipeType = GetSwipeDirection(distance, distanceAbs);
            Faults.Raise(Swiped, _swipeType);
        }
        Faults.Raise(Dragged, position);
    }

    void Release(Vector2 position)
    {
        Faults.Raise(Released, position);
        _dragging = false;
    }

    /// <summary>The longer way wins; of equal ones, the horizontal.</summary>
    public static SwipeType GetSwipeDirection(Vector2 distance, Vector2 distanceAbs)
    {
        if (distanceAbs.Y > distanceAbs.X)
            return distance.Y > 0 ? SwipeType.Up : SwipeType.Down;
        return distance.X > 0 ? SwipeType.Right : SwipeType.Left;
    }
}
