namespace Korvo.Remote;

/// <summary>The recipes that the player knows.</summary>
public sealed class PlayerCraftRecipeViewContainer
{
    public List<string> CraftRecipeIds;
}

/// <summary>How many times the player has made each recipe, which decides the step of its mastery.</summary>
public sealed class PlayerCraftRecipeStatisticViewContainer
{
    public Dictionary<string, int> CraftRecipeStatistic;
}
