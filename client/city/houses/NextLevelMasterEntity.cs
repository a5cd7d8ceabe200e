namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>
/// The recipes that a master unlocks with the next level. At the highest level, the recipes that all levels have
/// unlocked.
/// </summary>
public sealed class NextLevelMasterEntity
{
    /// <summary>The current efficiency of the building with its master, and what the next level adds.</summary>
    public float[] EffectiveData;

    /// <param name="masterConfig">The next level, or the current one if it is the highest.</param>
    public NextLevelMasterEntity(
        BuildingMasterClientView masterConfig,
        bool isMaxLevel,
        ItemFactory itemFactory,
        DynamicConfig dynamicConfig
    )
    {
        MasterLevel = masterConfig.Level;
        IsMaxLevel = isMaxLevel;
        if (!isMaxLevel)
        {
            UnlockedRecipes = itemFactory.GetItems(masterConfig.UnlockedRecipes);
            return;
        }

        // No level is left that could unlock recipes, so the recipes of all levels are shown.
        var levels = Enumerable
            .Range(1, MasterLevel)
            .Select(level => dynamicConfig.GetBuildingMaster(masterConfig.BuildingType, level));
        AllRecipes = itemFactory.GetItems([.. levels.SelectMany(level => level?.UnlockedRecipes ?? [])]);
    }

    public int MasterLevel { get; }
    public bool IsMaxLevel { get; }
    public List<ShortCraftItem> UnlockedRecipes { get; } = [];
    public List<ShortCraftItem> AllRecipes { get; } = [];
    public int UnlockedRecipesCount => UnlockedRecipes.Count;
    public int AllRecipesCount => AllRecipes.Count;

    public sealed class Factory : Factory<BuildingMasterClientView, bool, NextLevelMasterEntity>;
}
