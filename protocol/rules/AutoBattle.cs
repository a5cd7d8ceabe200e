namespace Korvo.Protocol;

/// <summary>
/// How heroes of some power fare in a mission when nobody leads them, and what it costs to send them.
/// </summary>
public static class AutoBattle
{
    public const float ENEMY_POWER_DISPERSION = 0.05f;

    /// <summary>
    /// The chance of a victory, which is one half at equal strength. It also falls below 0 and rises above 1.
    /// </summary>
    public static float AutoBattleChance(this MissionDTO mission, int power)
    {
        float spread = (power + mission.MinRatingForAutoBattle) * ENEMY_POWER_DISPERSION;
        float lead = power - mission.MinRatingForAutoBattle;
        return (lead + spread) / (lead + spread - (lead - spread));
    }

    public static bool IsOutclassedBy(this MissionDTO mission, int power) => power >= mission.BlueRatingForAutoBattle;

    public static AutoBattleProbability AutoBattleOdds(this MissionDTO mission, int power)
    {
        if (mission.IsOutclassedBy(power))
            return AutoBattleProbability.Pointless;
        return mission.AutoBattleChance(power) switch
        {
            <= 0 => AutoBattleProbability.Fail,
            < 0.3f => AutoBattleProbability.MostlyFailed,
            < 0.7f => AutoBattleProbability.SoSo,
            < 1 => AutoBattleProbability.MostlySuccess,
            _ => AutoBattleProbability.Success,
        };
    }

    public static bool IsSureWin(this AutoBattleProbability odds) => odds >= AutoBattleProbability.Success;

    public static List<ShortItemDto> AutoBattlePriceFor(this MissionDTO mission, int power, bool isPremium)
    {
        if (mission.IsOutclassedBy(power))
            return isPremium ? mission.AutoBattleBluePricePremium : mission.AutoBattleBluePrice;
        return isPremium ? mission.AutoBattlePricePremium : mission.AutoBattlePrice;
    }
}
