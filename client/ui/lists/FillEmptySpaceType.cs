namespace Korvo.UI;

/// <summary>Determines whether a list fills the rest of its visible area with placeholders.</summary>
public enum FillEmptySpaceType
{
    None = 0,
    GridLayout = 1,
    VerticalOrHorizonal = 2,
}
