namespace Korvo.Game.Craft;

/// <summary>What the button of a group of recipes shows.</summary>
public sealed class CraftGroup
{
    public string Icon,
        IconSelected,
        Type;
    public int NewRecipeCount,
        CompleteRecipeCount;
}
