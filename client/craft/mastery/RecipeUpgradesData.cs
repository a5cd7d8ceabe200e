namespace Korvo.Game.Craft;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>
/// The mastery of a recipe: all its levels, and the player's progress. In names, a level is called an upgrade or a
/// step.
/// </summary>
public sealed class RecipeUpgradesData(RecipeUpgradeItemFactory recipeUpgradeItemFactory, DynamicConfig dynamicConfig)
{
    /// <summary>How often the player has crafted the recipe.</summary>
    public int CurrentProgress;
    public readonly List<RecipeUpgrade> Upgrades = [];

    public bool IsMaxUpgradeReached => GetMaxUpgradeStatus();
    public float CurrentCompletePercent => GetCompletePercent();
    public string CurrentCompleteText => GetCompleteText();
    public string NextUpgradeIcon => GetNextUpgradeIcon();
    public int CompletedUpgradesCount => Upgrades.Count(level => level.IsCompleted);

    /// <summary>The number of crafts since the last level.</summary>
    [Unused]
    public int CurrentRecipeUpgradeProgress =>
        TryGetCurrentUpgrade(out var level) ? CurrentProgress - level.MinProgress : 0;

    public void InitData(string recipeTemplate, int currentProgress)
    {
        Upgrades.Clear();
        foreach (var record in dynamicConfig.GetMasterySteps(recipeTemplate))
            Upgrades.Add(recipeUpgradeItemFactory.CreateRecipeUpgrade(record.UpgradeData));
        UpdateProgress(currentProgress);
    }

    /// <param name="serverDataCount">How often the player has crafted the recipe.</param>
    public void UpdateProgress(int serverDataCount)
    {
        CurrentProgress = serverDataCount;
        foreach (var level in Upgrades)
            level.CurrentProgress = serverDataCount;
    }

    /// <summary>Finds the mastery level that the player reaches next.</summary>
    public bool TryGetCurrentUpgrade(out RecipeUpgrade result)
    {
        result = Upgrades.Find(level => level.IsNeedShowCurrentProgress);
        return result != null;
    }

    public bool GetMaxUpgradeStatus() => Upgrades.TrueForAll(level => level.IsCompleted);

    /// <summary>Returns the progress to the next level; 0 if there is none.</summary>
    public float GetCompletePercent() => TryGetCurrentUpgrade(out var level) ? level.CompletePercent : 0;

    public string GetCompleteText() =>
        TryGetCurrentUpgrade(out var level)
            ? $"<font-weight=600>{level.CurrentProgress}</font-weight>/{level.MaxProgress}"
            : "";

    public string GetNextUpgradeIcon()
    {
        if (TryGetCurrentUpgrade(out var level))
            return level.SmallIcon;
        if (!IsMaxUpgradeReached)
            VantorLog.LogError(LogCategory.PLAYER_STATE, "Can't find NextUpgradeIcon");
        return "";
    }

    public sealed class Factory : Factory<RecipeUpgradesData>;
}
