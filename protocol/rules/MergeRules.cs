namespace Korvo.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;

/// <summary>
/// How likely a merge is, in percent. The client shows what the server rolls with, so precision and order matter.
/// </summary>
public static class MergeRules
{
    public const int Sure = 100;

    /// <summary>How much of its power a catalyst has for a result of another level.</summary>
    public static float LevelFactor(GeneralParams settings, int resultLevel, int catalystLevel) =>
        resultLevel > catalystLevel
            ? MathF.Pow(settings.LevelDifferenceMergeFactor, resultLevel - catalystLevel)
            : MathF.Pow(settings.LevelDifferenceCatalystFactor, catalystLevel - resultLevel);

    /// <summary>What a catalyst adds. Only the whole part of its own chance counts.</summary>
    public static float Boost(CraftRecipeDto recipe, float levelFactor, float catalystChance) =>
        levelFactor * (int)catalystChance / recipe.MergeDifficultFactor;

    public static int Chance(IModifiers modifiers, CraftRecipeDto recipe, int resultLevel, float boost = 0)
    {
        double own = modifiers.GetModifiedValue(
            ModifierTargetType.merge_chance,
            recipe.HouseType,
            resultLevel,
            MathGroup.general,
            recipe.ChanceMerge
        );
        return (int)Math.Min(own + boost, Sure);
    }
}
