namespace Korvo.Protocol;

/// <summary>
/// Rates heroes, monsters and squads by a single number. The side with more power usually wins a battle.
/// </summary>
public static class PowerRules
{
    /// <summary>The power of a hero.</summary>
    public static int GetPower(List<CharacteristicModel> parameters, string role, BattleTables battle) =>
        (int)MathF.Round(GetRawPower(parameters, role, battle));

    /// <summary>
    /// The power of a monster. It is lower than that of an equally strong hero, because only bosses have skills and no
    /// player places monsters. It is lowest for giants, because they never move.
    /// </summary>
    public static int GetMonsterPower(
        FighterTemplate monster,
        List<CharacteristicModel> parameters,
        bool isBoss,
        BattleTables battle
    )
    {
        bool isGiant = monster.Girth > 0;
        float weight = isBoss ? 1 : 0.82f;
        if (isGiant)
            weight = 0.3f;
        return (int)MathF.Round(GetRawPower(parameters, monster.Role, battle) * weight);
    }

    /// <summary>The power before it is rounded. Its weights come from many simulated battles.</summary>
    static float GetRawPower(List<CharacteristicModel> parameters, string role, BattleTables battle)
    {
        float damage =
            (GetValue("btl_damage_min") + GetValue("btl_damage_max")) / 2 * (1 + GetValue("btl_critical") * 0.0075f);
        // Healers are rated by their healing, because they have little time to attack. No other role heals.
        bool heals = battle.Styles.GetValueOrDefault(role) is { Heals: true };
        // The speed is the number of attacks in ten seconds.
        float outputPerSecond = (heals ? GetValue("btl_heal") * 1.5f : damage) * GetValue("btl_attack_speed") / 10;
        // A long range allows attacks before the enemies arrive. They start at most six cells away.
        float reach = 1 + Math.Clamp(GetValue(HeroRules.RangeCharacteristic) - 1, 0, 5) * 0.08f;
        float health = GetValue("hp") * (1 + GetValue("btl_armor") / 40);
        return health / 18 + outputPerSecond * reach * 1.46f;

        float GetValue(string id) => parameters.Find(x => x.Id == id)?.Value ?? 0;
    }

    /// <summary>The power of a player's strongest heroes, as many as he can lead at a time.</summary>
    public static int GetSquadPower(IEnumerable<int> ratings, int heroLimit) =>
        ratings.OrderDescending().Take(heroLimit).Sum();

    /// <summary>The power of a unit that has lost health.</summary>
    /// <param name="healthRatio">The unit's remaining health, from 0 to 1.</param>
    public static float GetWoundedPower(float power, float healthRatio) => power * MathF.Sqrt(healthRatio);
}
