namespace Korvo.MiniGame;

/// <summary>What a piece is for.</summary>
public enum DraggedItemType
{
    None = 0,

    /// <summary>Metal to be melted.</summary>
    Bar = 1,

    /// <summary>An old item, to be taken apart and melted down.</summary>
    SwordIngredient = 2,

    /// <summary>What is being made.</summary>
    MainItem = 3,

    /// <summary>Goes onto the hot metal on the anvil, and is used up there.</summary>
    SpecialRes = 4,
}

public enum DraggedItemState
{
    /// <summary>Follows the pointer.</summary>
    Free = 0,
    Landing = 1,
    Landed = 2,
}

/// <summary>Which of its two meshes a piece shows.</summary>
public enum DraggedItemForm
{
    None = 0,
    Bar = 1,
    FinalForm = 2,
}
