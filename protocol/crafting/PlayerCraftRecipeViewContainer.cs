namespace Korvo.Remote;

/// <summary>The recipes that the player knows.</summary>
public sealed class PlayerCraftRecipeViewContainer
{
    public List<string> CraftRecipeIds;
}

/// <summary>How often the player has made each recipe, which decides its mastery.</summary>
public sealed class PlayerCraftRecipeStatisticViewContainer
{
    public Dictionary<string, int> CraftRecipeStatistic;
}
