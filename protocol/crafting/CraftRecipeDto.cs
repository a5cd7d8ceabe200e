namespace Korvo.Game.DTO;

/// <summary>A recipe at one step of its mastery: ingredients, result and work.</summary>
public sealed class CraftRecipeDto
{
    public int Level;
    public string Id;

    /// <summary>The id that the records for all steps of the recipe's mastery have in common.</summary>
    public string TemplateId;
    public string HouseType;

    /// <summary>The id of the tab that lists the recipe.</summary>
    public string Types;
    public Rarity Rarity;
    public List<ShortItemDto> UsageRequirements;
    public List<ShortItemDtoWithRarity> Ingredients;

    /// <summary>The work that one craft takes. A building's efficiency is the work it does in an hour.</summary>
    public int ProgressNeed;
    public List<ShortItemDto> Result;
    public string Name;
    public string Description;
    public RecipeTypes RecipeType;
    public string BackgroundIcon;
    public string BackgroundIconSmall;

    /// <summary>The price for skipping one hour.</summary>
    public List<ShortItemDto> SpeedUpCost;
    public string Icon;
    public int ExpPerCraft;

    /// <summary>In percent.</summary>
    public float ChanceMerge;
    public float MergeDifficultFactor = 1;

    /// <summary>The step of mastery that this record belongs to; null before the first step.</summary>
    public RecipeUpgradeDto UpgradeData;
    public bool IsDonate;
}
