namespace Korvo.Game.Craft;

/// <summary>What the button of a group of recipes shows.</summary>
[Unused]
public sealed class CraftGroup
{
    public string Icon;
    public string IconSelected;
    public string Type;
    public int NewRecipeCount;
    public int CompleteRecipeCount;
}
