namespace Korvo.Game.DTO;

/// <summary>A step in the mastery of a recipe: an improvement or reward for crafting the recipe often enough.</summary>
public sealed class RecipeUpgradeDto
{
    public RecipeUpgradeType Type;
    public string MainIcon;
    public string SmallIcon;
    public string DescriptionKey;
    public int Order;

    /// <summary>The number of crafts at which the step begins. It is completed at <see cref="MaxProgress"/>.</summary>
    public int MinProgress;
    public int MaxProgress;
    public string UpgradeValue;
    public ShortItemDto UpgradeReward;
    public ShortItemDto NewItem;
    public string NewRecipeId;
}

public enum RecipeUpgradeType
{
    CraftTime = 1,
    GuaranteedRarity = 2,
    SellCost = 3,
    CraftCost = 4,
    NewRecipe = 5,
    ResultCount = 6,
    DoubleCraftChance = 7,
    RarityChance = 8,
}
