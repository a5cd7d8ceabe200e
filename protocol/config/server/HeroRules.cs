namespace Korvo.Protocol;

/// <summary>What a hero is like at a level and a rarity, with what he wears.</summary>
public static class HeroRules
{
    /// <summary>Brings a hero's record up to date: characteristics, power, role, perks and prices.</summary>
    /// <param name="worn">The templates of the items that the hero wears.</param>
    /// <param name="maxLevel">How far the player's heroes can rise for now.</param>
    public static void Apply(PlayerUnitDto hero, List<ItemArtifactDTO> worn, ServerTables tables, DynamicConfig config, int maxLevel)
    {
        var template = tables.Heroes.Find(x => x.Id == hero.TemplateId);
        hero.VisualId = template.VisualId;
        hero.Faction = template.Faction;
        hero.IsCanUseRing = hero.IsCauUseAmulet = true;
        // The weapon decides the part that a hero plays.
        hero.UnitRole = config.GetRoleConfig(worn.Find(x => x.Slot == ArtifactSlot.MAIN_HAND)?.UnitRole ?? template.Role);
        hero.UnitPerks = [.. config.UnitPerks.Where(x => template.Perks.Contains(x.Id)), .. worn.SelectMany(x => x.PerkTemplates)];
        hero.CalculateParameters = Parameters(template, tables, hero.Level, hero.Rarity);
        foreach (var gain in worn.SelectMany(x => x.Parameters).Where(x => x.Value != 0))
            if (hero.CalculateParameters.Find(x => x.Id == gain.Id) is { } parameter) parameter.Value += gain.Value;
            else hero.CalculateParameters.Add(new() { Id = gain.Id, Value = gain.Value });
        hero.Rating = Power(hero.CalculateParameters);

        var level = tables.HeroLevels.Find(x => x.Level == hero.Level);
        hero.MaxLevel = maxLevel;
        hero.IsMaxLevel = hero.Level >= maxLevel || level?.Price == null;
        hero.ExpNeed = level?.ExpNeed ?? 0;
        hero.LevelUpPrice = level?.Price ?? hero.LevelUpPrice;
        hero.UpgradeLevelPrice = Listed(level?.Price);

        var rarity = tables.HeroRarities.Find(x => x.Rarity == hero.Rarity + 1);
        hero.IsMaxRarity = rarity == null;
        hero.UpgradeRarityTokenCount = rarity?.TokenCount ?? 0;
        hero.RarityUpPrice = rarity?.Price ?? hero.RarityUpPrice;
        hero.UpgradeRarityPrice = Listed(rarity?.Price);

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

    /// <summary>One number to compare fighters by.</summary>
    public static int Power(List<CharacteristicModel> parameters)
    {
        var blow = (Value("btl_damage_min") + Value("btl_damage_max")) / 2;
        return (int)MathF.Round(Value("hp") / 10 + (blow + Value("btl_heal")) * Value("btl_attack_speed") / 10 + Value("btl_armor"));

        float Value(string id) => parameters.Find(x => x.Id == id)?.Value ?? 0;
    }

    static List<ShortItemDto> Listed(ShortItemDto price) => price == null ? [] : [price];
}
