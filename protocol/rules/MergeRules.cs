namespace Korvo.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;

/// <summary>The chance of a merge in percent. Client and server must agree, so precision and order matter.</summary>
public static class MergeRules
{
    public const int MaxChance = 100;

    /// <summary>The factor on a catalyst's effect if its level differs from that of the merge's result.</summary>
    public static float GetLevelFactor(GeneralParams settings, int resultLevel, int catalystLevel) =>
        resultLevel > catalystLevel
            ? MathF.Pow(settings.LevelDifferenceMergeFactor, resultLevel - catalystLevel)
            : MathF.Pow(settings.LevelDifferenceCatalystFactor, catalystLevel - resultLevel);

    /// <summary>The percentage that a catalyst adds. Only the integer part of its own chance is used.</summary>
    public static float GetCatalystBoost(CraftRecipeDto recipe, float levelFactor, float catalystChance) =>
        levelFactor * (int)catalystChance / recipe.MergeDifficultFactor;

    public static int GetChance(IModifiers modifiers, CraftRecipeDto recipe, int resultLevel, float boost = 0)
    {
        double own = modifiers.GetModifiedValue(
            ModifierTargetType.merge_chance,
            recipe.HouseType,
            resultLevel,
            MathGroup.general,
            recipe.ChanceMerge
        );
        return (int)Math.Min(own + boost, MaxChance);
    }
}
