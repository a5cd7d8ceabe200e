namespace Korvo.Protocol;

/// <summary>What a hero is like at a level and a rarity, before items.</summary>
public static class HeroRules
{
    /// <summary>Brings a hero's record up to its level and rarity: characteristics, power, prices, perks and role.</summary>
    public static void Apply(PlayerUnitDto hero, ServerTables tables, DynamicConfig config, int maxLevel)
    {
        var template = tables.Heroes.Find(x => x.Id == hero.TemplateId);
        var level = tables.HeroLevels.Find(x => x.Level == hero.Level);
        var nextRarity = tables.HeroRarities.Find(x => x.Rarity == hero.Rarity + 1);
        hero.VisualId = template.VisualId;
        hero.Faction = template.Faction;
        hero.UnitRole = config.GetRoleConfig(template.Role);
        hero.UnitPerks = config.UnitPerks.FindAll(x => template.Perks.Contains(x.Id));
        hero.CalculateParameters = Parameters(template, tables, hero.Level, hero.Rarity);
        hero.Rating = Power(hero.CalculateParameters);
        hero.MaxLevel = maxLevel;
        hero.IsMaxLevel = hero.Level >= maxLevel || level?.Price == null;
        hero.ExpNeed = level?.ExpNeed ?? 0;
        (hero.LevelUpPrice, hero.UpgradeLevelPrice) = (level?.Price ?? hero.LevelUpPrice, Listed(level?.Price));
        hero.IsMaxRarity = nextRarity == null;
        hero.UpgradeRarityTokenCount = nextRarity?.TokenCount ?? 0;
        (hero.RarityUpPrice, hero.UpgradeRarityPrice) = (nextRarity?.Price ?? hero.RarityUpPrice, Listed(nextRarity?.Price));
        // Stars are not in play: every hero has all there are.
        hero.IsMaxStar = true;
        hero.UpgradeStarPrice = [];
    }

    /// <summary>What grows with the level is also raised by the rarity; what does not, such as speed, stays as it is.</summary>
    public static List<CharacteristicModel> Parameters(FighterTemplate fighter, ServerTables tables, int level, Rarity rarity)
    {
        var strength = tables.HeroRarities.Find(x => x.Rarity == rarity)?.Strength ?? 1;
        return [.. fighter.Parameters.Select(x => new CharacteristicModel
        {
            Id = x.Id,
            Value = fighter.Growth.Find(y => y.Id == x.Id) is { } growth ? MathF.Round((x.Value + growth.Value * (level - 1)) * strength) : x.Value,
        })];
    }

    /// <summary>One number to compare heroes by.</summary>
    public static int Power(List<CharacteristicModel> parameters)
    {
        float Value(string id) => parameters.Find(x => x.Id == id)?.Value ?? 0;
        return (int)MathF.Round(Value("hp") / 10 + (Value("btl_damage_min") + Value("btl_damage_max")) / 2 * Value("btl_attack_speed") / 10 + Value("btl_armor"));
    }

    static List<ShortItemDto> Listed(ShortItemDto price) => price == null ? [] : [price];
}
