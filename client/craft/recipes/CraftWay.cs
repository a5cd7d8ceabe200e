namespace Korvo.Game.Craft;

/// <summary>What pressing the button of a recipe would lead to.</summary>
public enum CraftWay
{
    Locked,

    /// <summary>Ingredients are missing, and the player must get them himself.</summary>
    Lacking,
    Ready,

    /// <summary>An expedition can bring what is missing.</summary>
    Grind,

    /// <summary>What is missing is made on the way.</summary>
    Chain,
    Merge,

    /// <summary>Of the two pieces for a merge one is missing, or worn.</summary>
    MergeLacking,
}
