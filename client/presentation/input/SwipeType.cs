namespace Korvo.GameInput;

/// <summary>Where a pressed pointer has set out for.</summary>
public enum SwipeType
{
    Left = 0,
    Right = 1,
    Up = 2,
    Down = 3,
}
