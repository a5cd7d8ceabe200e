namespace Korvo.Protocol;

/// <summary>The chances and prices of automatic battles.</summary>
public static class AutoBattle
{
    public const float ENEMY_POWER_DISPERSION = 0.05f;

    /// <summary>
    /// The chance of winning as a number: 0.5 at equal power. It can also be below 0 or above 1, or NaN if both sides
    /// have no power.
    /// </summary>
    public static float AutoBattleChance(this MissionDTO mission, int power)
    {
        float spread = (power + mission.MinRatingForAutoBattle) * ENEMY_POWER_DISPERSION;
        float lead = power - mission.MinRatingForAutoBattle;

        // The chance is the part of the range from the lowest to the highest lead that is above 0.
        float highestLead = lead + spread;
        float lowestLead = lead - spread;
        return highestLead / (highestLead - lowestLead);
    }

    /// <summary>
    /// Whether heroes with this power always win. The battle then has another price. In names, this power and this
    /// price are "blue".
    /// </summary>
    public static bool IsOutclassedBy(this MissionDTO mission, int power) => power >= mission.BlueRatingForAutoBattle;

    /// <summary>The same chance, as one of the steps that the client shows.</summary>
    public static AutoBattleProbability GetAutoBattleProbability(this MissionDTO mission, int power)
    {
        if (mission.IsOutclassedBy(power))
            return AutoBattleProbability.Pointless; // A fight would be pointless, because they always win.
        return mission.AutoBattleChance(power) switch
        {
            <= 0 => AutoBattleProbability.Fail,
            < 0.3f => AutoBattleProbability.MostlyFailed,
            < 0.7f => AutoBattleProbability.SoSo,
            < 1 => AutoBattleProbability.MostlySuccess,
            _ => AutoBattleProbability.Success, // also for NaN
        };
    }

    public static bool IsSureWin(this AutoBattleProbability probability) =>
        probability is AutoBattleProbability.Success or AutoBattleProbability.Pointless;

    public static List<ShortItemDto> GetAutoBattlePrice(this MissionDTO mission, int power, bool isPremium)
    {
        if (mission.IsOutclassedBy(power))
            return isPremium ? mission.AutoBattleBluePricePremium : mission.AutoBattleBluePrice;
        return isPremium ? mission.AutoBattlePricePremium : mission.AutoBattlePrice;
    }
}
