namespace Korvo.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;

/// <summary>
/// The speed, the progress and the speed-up price of crafts. Client and server must get the same results, so precision
/// and order matter.
/// </summary>
public static class CraftRules
{
    /// <summary>
    /// The duration of a craft in a building that is not built, whose speed is 0. Such a craft cannot be started.
    /// </summary>
    public const int NeverDone = int.MinValue;

    const double BaseFreeSeconds = 10;

    /// <summary>
    /// The minimum duration of a craft in seconds. It must be longer than the free seconds at the end. Otherwise fast
    /// masters would finish crafts at once.
    /// </summary>
    public const int MinCraftSeconds = 30;

    extension(CraftRecipeDto recipe)
    {
        public ModifierTargetType SpeedModifier =>
            recipe.RecipeType == RecipeTypes.Merge
                ? ModifierTargetType.merge_effectiveness
                : ModifierTargetType.craft_effectiveness;

        /// <summary>Whether chains of crafts ignore the recipe. They never turn one material into another.</summary>
        public bool IsExcludedFromChains => recipe.Types == "category_recipe_transmute";
    }

    /// <summary>The work per hour on a recipe.</summary>
    /// <param name="efficiency">The same without modifiers, from the building and its workers.</param>
    public static double GetSpeed(IModifiers modifiers, CraftRecipeDto recipe, int resultLevel, int efficiency)
    {
        var type = recipe.SpeedModifier;
        // The groups of modifiers apply one after the other. The first is for the recipe's tab, and the others are for
        // its building. Only the last depends on the level of the result.
        double speed = modifiers.GetModifiedValue(type, recipe.Types, level: 0, MathGroup.first, efficiency);
        speed = modifiers.GetModifiedValue(type, recipe.HouseType, level: 0, MathGroup.second, speed);
        speed = modifiers.GetModifiedValue(type, recipe.HouseType, level: 0, MathGroup.general, speed);
        return modifiers.GetModifiedValue(type, recipe.HouseType, resultLevel, MathGroup.third, speed);
    }

    /// <summary>The speed of a whole craft, limited so that it takes at least <see cref="MinCraftSeconds"/>.</summary>
    public static double LimitSpeed(double speed, float work) => Math.Min(speed, work * (3600f / MinCraftSeconds));

    /// <summary>
    /// The work that is done by now. A chain makes no progress beyond the stop where the player has to decide.
    /// </summary>
    /// <param name="elapsed">The time since the progress in the record was measured.</param>
    public static float GetProgress(CraftDto craft, double speed, TimeSpan elapsed) =>
        Math.Min(craft.Progress + (float)Math.Max(speed * elapsed.TotalHours, 0), craft.IntermediateProgressNeed);

    public static float GetSeconds(float work, double speed) => work * 3600 / (float)speed;

    /// <summary>Rounds the duration of a craft up.</summary>
    public static int RoundUpSeconds(double seconds)
    {
        bool isDoneAtSpeedZero = double.IsNaN(seconds); // 0 work, divided by 0
        if (isDoneAtSpeedZero)
            return 0;
        return double.IsInfinity(seconds) ? NeverDone : (int)Math.Ceiling(seconds);
    }

    /// <summary>The seconds at the end of a craft that can be skipped for free.</summary>
    public static int GetFreeSeconds(IModifiers modifiers) =>
        (int)modifiers.Modify(ModifierTargetType.craft_free_time, "", BaseFreeSeconds);

    /// <summary>The price for finishing a craft at once. The last seconds are free.</summary>
    /// <param name="isTutorialOver">If false, speeding up is always free.</param>
    public static long GetSpeedUpPrice(IModifiers modifiers, int secondsLeft, long pricePerHour, bool isTutorialOver)
    {
        int price = isTutorialOver ? (int)MathF.Ceiling(secondsLeft / 3600f * pricePerHour) : 0;
        bool isFree = price == 0 || secondsLeft <= GetFreeSeconds(modifiers);
        return isFree ? 0 : Math.Max(price, 1); // Never negative, whatever the tables contain.
    }
}
