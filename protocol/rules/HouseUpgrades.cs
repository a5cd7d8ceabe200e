namespace Korvo.Protocol;

using Korvo.Game.EconomicModifiers;

/// <summary>The duration and the prices of a building's upgrade, with the player's modifiers.</summary>
public static class HouseUpgrades
{
    /// <summary>The seconds at the end of an upgrade that can be skipped for free.</summary>
    public const int FreeSeconds = 10;

    public static int GetUpgradeSeconds(IModifiers modifiers, CityHouseUpgradeDTO level) =>
        (int)Math.Round(modifiers.Modify(ModifierTargetType.building_upgrade_time, level.Type, level.UpgradeTime));

    public static IEnumerable<ShortItemDto> GetUpgradePrice(IModifiers modifiers, CityHouseUpgradeDTO level) =>
        level.UpgradePrices.Select(part =>
            part.Type.Of(
                part.Id,
                (long)Math.Round(modifiers.Modify(ModifierTargetType.building_upgrade_cost, level.Type, part.Value))
            )
        );

    public static long GetSpeedUpPrice(CityHouseUpgradeDTO level, int secondsLeft, long pricePerHour)
    {
        int price = (int)MathF.Ceiling(secondsLeft / 3600f * pricePerHour * level.SpeedUpMultiplier);
        return price != 0 && secondsLeft > FreeSeconds ? Math.Max(price, 1) : 0;
    }
}
