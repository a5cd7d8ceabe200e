namespace Korvo.Game.Craft;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>The mastery of a recipe: all its levels, and the player's progress.</summary>
public sealed class RecipeUpgradesData(RecipeUpgradeItemFactory recipeUpgradeItemFactory, DynamicConfig dynamicConfig)
{
    /// <summary>How often the player has crafted the recipe.</summary>
    public int CurrentProgress;
    public readonly List<RecipeUpgrade> Upgrades = [];

    public bool IsMaxUpgradeReached => GetMaxUpgradeStatus();
    public float CurrentCompletePercent => GetCompletePercent();
    public string CurrentCompleteText => GetCompleteText();
    public string NextUpgradeIcon => GetNextUpgradeIcon();
    public int CompletedUpgradesCount => Upgrades.Count(step => step.IsCompleted);

    /// <summary>The number of crafts since the last level.</summary>
    [Unused]
    public int CurrentRecipeUpgradeProgress =>
        TryGetCurrentUpgrade(out var step) ? CurrentProgress - step.MinProgress : 0;

    public void InitData(string recipeTemplate, int currentProgress)
    {
        Upgrades.Clear();
        foreach (var recipe in dynamicConfig.GetMasterySteps(recipeTemplate))
            Upgrades.Add(recipeUpgradeItemFactory.CreateRecipeUpgrade(recipe.UpgradeData));
        UpdateProgress(currentProgress);
    }

    /// <param name="serverDataCount">How often the player has crafted the recipe.</param>
    public void UpdateProgress(int serverDataCount)
    {
        CurrentProgress = serverDataCount;
        foreach (var step in Upgrades)
            step.CurrentProgress = serverDataCount;
    }

    /// <summary>Finds the next mastery level, towards which the player is working.</summary>
    public bool TryGetCurrentUpgrade(out RecipeUpgrade result)
    {
        result = Upgrades.Find(step => step.IsNeedShowCurrentProgress);
        return result != null;
    }

    public bool GetMaxUpgradeStatus() => Upgrades.TrueForAll(step => step.IsCompleted);

    public float GetCompletePercent() => TryGetCurrentUpgrade(out var step) ? step.CompletePercent : 0;

    public string GetCompleteText() =>
        TryGetCurrentUpgrade(out var step)
            ? $"<font-weight=600>{step.CurrentProgress}</font-weight>/{step.MaxProgress}"
            : "";

    public string GetNextUpgradeIcon()
    {
        if (TryGetCurrentUpgrade(out var step))
            return step.SmallIcon;
        if (!IsMaxUpgradeReached)
            VantorLog.LogError(LogCategory.PLAYER_STATE, "Can't find NextUpgradeIcon");
        return "";
    }

    public sealed class Factory : Factory<RecipeUpgradesData>;
}
