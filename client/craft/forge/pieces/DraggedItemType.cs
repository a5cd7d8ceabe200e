namespace Korvo.MiniGame;

/// <summary>The role of an item in a run.</summary>
public enum DraggedItemType
{
    None = 0,

    /// <summary>Metal that is melted.</summary>
    Bar = 1,

    /// <summary>An old item that is taken apart and melted.</summary>
    SwordIngredient = 2,

    /// <summary>The item that is being made.</summary>
    MainItem = 3,

    /// <summary>A special resource, which is put on the hot metal on the anvil and used up there.</summary>
    SpecialRes = 4,
}

public enum DraggedItemState
{
    /// <summary>The item is being dragged.</summary>
    Free = 0,
    Landing = 1,
    Landed = 2,
}

/// <summary>The mesh that an item shows.</summary>
public enum DraggedItemForm
{
    None = 0,
    Bar = 1,
    FinalForm = 2,
}
