namespace Korvo.UI;

/// <summary>The corner from which a layout places its elements.</summary>
public enum Aligment
{
    UpperLeft = 0,
    UpperRight = 1,
    LowerLeft = 2,
    LowerRight = 3,
}
