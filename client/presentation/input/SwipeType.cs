namespace Korvo.GameInput;

/// <summary>The direction of a swipe.</summary>
public enum SwipeType
{
    Left = 0,
    Right = 1,
    Up = 2,
    Down = 3,
}
