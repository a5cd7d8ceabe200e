namespace Korvo.UI;

/// <summary>Whether a list that is not full shows empty places in the rest.</summary>
public enum FillEmptySpaceType
{
    None = 0,
    GridLayout = 1,
    VerticalOrHorizonal = 2,
}
