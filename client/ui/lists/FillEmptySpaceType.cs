namespace Korvo.UI;

/// <summary>Whether a list fills the rest of its visible area with placeholders.</summary>
public enum FillEmptySpaceType
{
    None = 0,
    GridLayout = 1,
    VerticalOrHorizonal = 2,
}
