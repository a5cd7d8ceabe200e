namespace Korvo.Game.DTO;

/// <summary>A recipe: what goes in, what comes out, and how long it takes.</summary>
public sealed class CraftRecipeDto
{
    public int Level;
    public string Id;

    /// <summary>The item that it makes.</summary>
    public string TemplateId;
    public string HouseType;
    public string Types;
    public Rarity Rarity;
    public List<ShortItemDto> UsageRequirements;
    public List<ShortItemDtoWithRarity> Ingredients;
    public int ProgressNeed;
    public List<ShortItemDto> Result;
    public string Name;
    public string Description;
    public RecipeTypes RecipeType;
    public string BackgroundIcon;
    public string BackgroundIconSmall;
    public List<ShortItemDto> SpeedUpCost;
    public string Icon;
    public int ExpPerCraft;
    public float ChanceMerge;
    public float MergeDifficultFactor = 1;

    /// <summary>
    /// The step of mastery that has made the recipe what it is in this record; none before the first.
    /// </summary>
    public RecipeUpgradeDto UpgradeData;
    public bool IsDonate;
}
