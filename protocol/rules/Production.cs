namespace Korvo.Protocol;

using Korvo.Game.EconomicModifiers;

/// <summary>The production of buildings, with the player's modifiers.</summary>
public static class Production
{
    /// <summary>The amount that is produced per hour.</summary>
    public static int GetSpeed(IModifiers modifiers, string buildingType, int speed) =>
        (int)Math.Round(modifiers.Modify(ModifierTargetType.building_resource_generation, buildingType, speed));

    public static long GetLimit(IModifiers modifiers, string buildingType, long limit) =>
        (long)Math.Round(modifiers.Modify(ModifierTargetType.building_storage_resource_limit, buildingType, limit));

    /// <summary>The amount in the store, some time after it was last counted.</summary>
    public static long GetStoredAmount(long lastCount, TimeSpan elapsed, int speed, long limit) =>
        (long)Math.Min(Math.Max(Math.Floor(elapsed.TotalHours * speed), 0) + lastCount, limit);
}
