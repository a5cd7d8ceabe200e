namespace Korvo.Game.Craft;

/// <summary>The action of a recipe's craft button.</summary>
public enum CraftWay
{
    Locked,

    /// <summary>Ingredients are missing, and the player must get them without help.</summary>
    Lacking,
    Ready,

    /// <summary>An expedition can bring the missing ingredients.</summary>
    Grind,

    /// <summary>The missing ingredients are crafted first.</summary>
    Chain,
    Merge,

    /// <summary>One of the two pieces for the merge is missing, or a hero is wearing it.</summary>
    MergeLacking,
}
