namespace Korvo.Game.DTO;

/// <summary>A step of mastery: what crafting a recipe often enough improves.</summary>
public sealed class RecipeUpgradeDto
{
    public RecipeUpgradeType Type;
    public string MainIcon,
        SmallIcon,
        DescriptionKey;
    public int Order,
        MinProgress,
        MaxProgress;
    public string UpgradeValue;
    public ShortItemDto UpgradeReward,
        NewItem;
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
