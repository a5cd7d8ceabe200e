namespace Korvo.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;

/// <summary>
/// How fast a craft goes, how far it has come, and what hurrying it costs. Both sides round alike, so precision and
/// order matter.
/// </summary>
public static class CraftRules
{
    /// <summary>The seconds of a craft on which nobody works.</summary>
    public const int Never = int.MinValue;

    const double FirstFreeSeconds = 10;

    /// <summary>
    /// Seconds that any craft takes as a whole. They are more than can ever be free at its end, or the quickest masters
    /// would make things in no time.
    /// </summary>
    public const int ShortestCraft = 30;

    extension(CraftRecipeDto recipe)
    {
        public ModifierTargetType SpeedModifier =>
            recipe.RecipeType == RecipeTypes.Merge
                ? ModifierTargetType.merge_effectiveness
                : ModifierTargetType.craft_effectiveness;

        /// <summary>Turning one material into another is never done on the way to something else.</summary>
        public bool IsKeptOutOfChains => recipe.Types == "category_recipe_transmute";
    }

    /// <summary>The work that is done on a recipe in an hour.</summary>
    public static double Speed(IModifiers modifiers, CraftRecipeDto recipe, int resultLevel, int efficiency)
    {
        var type = recipe.SpeedModifier;
        double speed = modifiers.GetModifiedValue(type, recipe.Types, 0, MathGroup.first, efficiency);
        speed = modifiers.GetModifiedValue(type, recipe.HouseType, 0, MathGroup.second, speed);
        speed = modifiers.GetModifiedValue(type, recipe.HouseType, 0, MathGroup.general, speed);
        return modifiers.GetModifiedValue(type, recipe.HouseType, resultLevel, MathGroup.third, speed);
    }

    /// <summary>The speed at which a craft of so much work really goes.</summary>
    public static double Pace(double speed, float work) => Math.Min(speed, work * (3600 / ShortestCraft));

    /// <summary>How far a craft has come. A chain stands still at its stop.</summary>
    /// <param name="since">The time that has passed since the record was measured.</param>
    public static float Progress(CraftDto craft, double speed, TimeSpan since) =>
        Math.Min(craft.Progress + (float)Math.Max(speed * since.TotalHours, 0), craft.IntermediateProgressNeed);

    public static float Seconds(float work, double speed) => work * 3600 / (float)speed;

    /// <summary>Rounds up. No work takes no time, even where nobody works.</summary>
    public static int WholeSeconds(double seconds) => double.IsInfinity(seconds) ? Never : (int)Math.Ceiling(seconds);

    /// <summary>The last seconds of a craft, which cost nothing.</summary>
    public static int FreeSeconds(IModifiers modifiers) =>
        (int)modifiers.Modify(ModifierTargetType.craft_free_time, "", FirstFreeSeconds);

    /// <summary>What it costs to finish a craft at once. The last seconds are free.</summary>
    /// <param name="isTutorialOver">Until then all hurrying is free.</param>
    public static long HurryPrice(IModifiers modifiers, int secondsLeft, long pricePerHour, bool isTutorialOver)
    {
        int price = isTutorialOver ? (int)MathF.Ceiling(secondsLeft / 3600f * pricePerHour) : 0;
        return price != 0 && secondsLeft > FreeSeconds(modifiers) ? Math.Max(price, 1) : 0;
    }
}
