namespace Korvo.Game.Craft;

/// <summary>The data for the button of a group of recipes.</summary>
[Unused]
public sealed class CraftGroup
{
    public string Icon;
    public string IconSelected;
    public string Type;
    public int NewRecipeCount;
    public int CompleteRecipeCount;
}
