namespace Korvo.GameInput;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Reads the pointer in each frame, and raises events for presses. Positions are in pixels from the lower left corner.
/// </summary>
public sealed class PointerInputManager : Component
{
    /// <summary>A press is a swipe if the pointer moves further than this along one axis, in pixels.</summary>
    const float _swipeDelay = 10;

    bool _dragging;
    bool _swipeRegistered;
    Vector2 _initialPosition;
    SwipeType _swipeType;

    public event Action<Vector2> Pressed;
    public event Action<Vector2> Released;

    /// <summary>Raised in every frame of a press, including the first one, even if the pointer does not move.</summary>
    public event Action<Vector2> Dragged;

    /// <summary>Raised at most once for each press.</summary>
    public event Action<SwipeType> Swiped;

    // Handles several events in one frame, because a slow frame may contain a complete tap, or the end of one press and
    // the start of the next.
    protected override void Frame()
    {
        var position = PlayerInput.Pointer;
        if (PlayerInput.WasPointerPressed)
        {
            if (_dragging)
                Release(position);
            Press(position);
        }
        if (!_dragging)
            return;
        if (PlayerInput.IsPointerHeld || PlayerInput.WasPointerPressed)
            Hold(position);
        if (!PlayerInput.IsPointerHeld)
            Release(position);
    }

    void Press(Vector2 position)
    {
        _initialPosition = position;
        _swipeRegistered = false;
        _dragging = true;
        Faults.InvokeHandlers(Pressed, position);
    }

    void Hold(Vector2 position)
    {
        var distance = position - _initialPosition;
        var distanceAbs = Vector2.Abs(distance);
        if (!_swipeRegistered && (distanceAbs.X > _swipeDelay || distanceAbs.Y > _swipeDelay))
        {
            _swipeRegistered = true;
            _swipeType = GetSwipeDirection(distance, distanceAbs);
            Faults.InvokeHandlers(Swiped, _swipeType);
        }
        Faults.InvokeHandlers(Dragged, position);
    }

    void Release(Vector2 position)
    {
        Faults.InvokeHandlers(Released, position);
        _dragging = false;
    }

    /// <summary>Returns the direction of the longer distance. If both are equal, the horizontal one.</summary>
    /// <param name="distanceAbs">The absolute values of <paramref name="distance"/>.</param>
    public static SwipeType GetSwipeDirection(Vector2 distance, Vector2 distanceAbs)
    {
        if (distanceAbs.Y > distanceAbs.X)
            return distance.Y > 0 ? SwipeType.Up : SwipeType.Down;
        return distance.X > 0 ? SwipeType.Right : SwipeType.Left;
    }
}
