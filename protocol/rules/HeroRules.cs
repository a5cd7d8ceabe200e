namespace Korvo.Protocol;

/// <summary>Computes a hero's values from his level, stars, rarity and gear. No other code does this.</summary>
public static class HeroRules
{
    internal const string RangeCharacteristic = "btl_attack_range";

    /// <summary>
    /// Updates the computed values in a hero's record. Most of them depend on those before: the perks and bonuses on
    /// the gear, the power on all characteristics, and the prices on the highest level.
    /// </summary>
    /// <param name="equippedItems">
    /// The inventory entries of his gear. Items without a template have no effect.
    /// </param>
    public static void UpdateHero(
        PlayerUnitDto hero,
        List<InventoryItemDto> equippedItems,
        ServerTables tables,
        DynamicConfig config
    )
    {
        var template = tables.FindHeroTemplate(hero.TemplateId);
        var equipment = GetEquipment(equippedItems, config);
        var star = tables.HeroStars.Find(x => x.Star == hero.Star);
        var weapon = equipment.Find(item => item.Template.Slot == ArtifactSlot.MAIN_HAND);
        string role = weapon?.Template.UnitRole ?? template.Role;

        hero.VisualId = template.VisualId;
        hero.EquippedArtifacts = equippedItems.ConvertAll(item => item.Id);
        hero.EquippedVisualItems = [.. equipment.SelectMany(item => GetVisualIds(item, config))];
        hero.UnitRole = config.GetRoleConfig(role);
        hero.Faction = FindFaction(weapon, equipment) ?? template.Faction;
        hero.UnitPerks =
        [
            .. config.UnitPerks.Where(x => template.Perks.Contains(x.Id)),
            .. equipment.SelectMany(item => GetPerks(item, config)),
        ];

        hero.CalculateParameters = GetParameters(template, tables, hero.Level, hero.Rarity, hero.Star);
        AddBonuses(
            hero.CalculateParameters,
            equipment.SelectMany(GetBonuses).Concat(tables.FactionGains.GetValueOrDefault(hero.Faction, []))
        );
        // A hero whose weapon gives him another role gets the attack range of that role. No gear adds to the
        // range.
        if (role != template.Role && hero.CalculateParameters.Find(x => x.Id == RangeCharacteristic) is { } range)
            range.Value = tables.Battle.Styles[role].Reach;
        hero.CalculateParameters.AddRange(GetDependentCharacteristics(config));
        hero.Rating = PowerRules.GetPower(hero.CalculateParameters, role, tables.Battle);

        var opened = tables.HeroStars.Where(x => x.Star <= hero.Star).Select(x => x.Opens).ToList();
        hero.IsCauUseAmulet = opened.Contains(ArtifactSlot.AMULET);
        hero.IsCanUseRing = opened.Contains(ArtifactSlot.RING);
        hero.MaxLevel = star?.MaxLevel ?? hero.Level;
        SetPrices(hero, template, tables);
    }

    /// <summary>
    /// The faction of the weapon's rune or, without such a rune, of an enchantment; null for neither. Even one that is
    /// too weak for its item counts, because it only loses its perk.
    /// </summary>
    static FactionType? FindFaction(EquippedItem weapon, List<EquippedItem> equipment)
    {
        if (weapon?.Rune is { Faction: > FactionType.None } rune)
            return rune.Faction;
        return equipment.Find(item => item.Enchantment is { Faction: > FactionType.None })?.Enchantment.Faction;
    }

    /// <summary>
    /// The hero's perks, except those of runes and enchantments whose level is too low for their item. These perks are
    /// shown, but have no effect.
    /// </summary>
    public static List<PerkDto> GetActivePerks(
        PlayerUnitDto hero,
        List<InventoryItemDto> equippedItems,
        DynamicConfig config
    )
    {
        var equipment = GetEquipment(equippedItems, config);
        return hero.UnitPerks.FindAll(perk =>
        {
            var item = equipment.Find(equipped => equipped.Record.Id == perk.FromArtifactId);
            if (item != null && perk.IsRunePerk)
                return item.Rune != null && item.CanUse(item.Rune.Level);
            if (item != null && perk.IsEnchantPerk)
                return item.Enchantment != null && item.CanUse(item.Enchantment.Level);
            return true;
        });
    }

    /// <summary>
    /// The characteristics at a level. Those that grow with the level also grow with rarity and stars. The others, such
    /// as speed, stay the same.
    /// </summary>
    public static List<CharacteristicModel> GetParameters(
        FighterTemplate fighter,
        ServerTables tables,
        int level,
        Rarity rarity,
        int stars = 0
    )
    {
        float strength =
            (tables.HeroRarities.Find(x => x.Rarity == rarity)?.Strength ?? 1)
            * (tables.HeroStars.Find(x => x.Star == stars)?.Strength ?? 1);
        return
        [
            .. fighter.Parameters.Select(x => new CharacteristicModel
            {
                Id = x.Id,
                Value = fighter.Growth.Find(y => y.Id == x.Id) is { } growth
                    ? MathF.Round((x.Value + growth.Value * (level - 1)) * strength)
                    : x.Value,
            }),
        ];
    }

    /// <summary>Characteristics for which the record needs only the id: the client computes them from others.</summary>
    public static IEnumerable<CharacteristicModel> GetDependentCharacteristics(DynamicConfig config) =>
        config.Characteristics.Values.Where(x => x.IsDependent).Select(x => new CharacteristicModel { Id = x.Id });

    /// <summary>Adds the characteristics of gear to those of a hero or a worker.</summary>
    public static void AddBonuses(List<CharacteristicModel> parameters, IEnumerable<CharacteristicModel> bonuses)
    {
        foreach (var bonus in bonuses.Where(x => x.Value != 0))
            if (parameters.Find(x => x.Id == bonus.Id) is { } parameter)
                parameter.Value += bonus.Value;
            else
                parameters.Add(new() { Id = bonus.Id, Value = bonus.Value });
    }

    static void SetPrices(PlayerUnitDto hero, FighterTemplate template, ServerTables tables)
    {
        // A level's row has the price for leaving it. The rows of stars and rarities have that for reaching them.
        var level = tables.HeroLevels.Find(x => x.Level == hero.Level);
        hero.IsMaxLevel = hero.Level >= hero.MaxLevel || level?.Price == null;
        hero.ExpNeed = level?.ExpNeed ?? 0;
        // The record has this price twice. The client reads the list, which is empty for the last level in the table.
        // The other member must not be null, so it keeps its last price.
        hero.LevelUpPrice = level?.Price ?? hero.LevelUpPrice;
        hero.UpgradeLevelPrice = ToList(level?.Price);

        var star = tables.HeroStars.Find(x => x.Star == hero.Star + 1);
        hero.IsMaxStar = star == null;
        hero.UpgradeStarPrice = star?.Price ?? [];

        var rarity = tables.HeroRarities.Find(x => x.Rarity == hero.Rarity + 1);
        hero.IsMaxRarity = rarity == null;
        // Before a hero has joined, his tokens are the price of the invitation.
        hero.UpgradeRarityTokenCount = hero.IsAvailable ? rarity?.TokenCount ?? 0 : template.InvitationTokens;
        hero.RarityUpPrice = rarity?.Price ?? hero.RarityUpPrice;
        hero.UpgradeRarityPrice = ToList(rarity?.Price);
    }

    static List<ShortItemDto> ToList(ShortItemDto price) => price == null ? [] : [price];

    static List<EquippedItem> GetEquipment(List<InventoryItemDto> items, DynamicConfig config) =>
        [
            .. from item in items
            let gear = config.ItemArtifacts.Find(x => x.ID == item.TemplateId)
            where gear != null
            let rune = config.GetRuneConfig(item.Customization.Rune?.Id)
            select new EquippedItem(item, gear, rune, config.GetEnchantmentConfig(item.Customization.Enchantment?.Id)),
        ];

    static IEnumerable<string> GetVisualIds(EquippedItem item, DynamicConfig config) =>
        item
            .Record.Customization.Skins.Select(skin =>
                config.ItemSkinTemplate.Find(x => x.Id == skin.SkinTemplate)?.VisualId
            )
            .OfType<string>() // Unknown skins have no visual.
            .Prepend(item.Template.VisualId);

    static IEnumerable<CharacteristicModel> GetBonuses(EquippedItem item)
    {
        bool isEnchanted = item.Enchantment != null && item.CanUse(item.Enchantment.Level);
        var rolls = isEnchanted ? item.Record.Customization.Enchantment.Characteristics : null;
        return item.Template.Parameters.Concat(
            (rolls ?? []).Select(roll => new CharacteristicModel { Id = roll.Id, Value = roll.Value })
        );
    }

    /// <summary>Copies of the perks of an item, its rune and its enchantment, with the ids of their sources.</summary>
    static IEnumerable<PerkDto> GetPerks(EquippedItem item, DynamicConfig config)
    {
        var ofRune = item.Rune?.Effects.Find(effect => effect.UnitRole == item.Template.UnitRole)?.Perks ?? [];
        return
        [
            .. config
                .UnitPerks.Where(perk => ofRune.Contains(perk.Id))
                .Select(perk => CreatePerk(perk, rune: item.Rune.Id)),
            .. item.Template.PerkTemplates.Select(perk => CreatePerk(perk)),
            .. config
                .UnitPerks.Where(perk => perk.Id == item.Enchantment?.Perk)
                .Select(perk => CreatePerk(perk, enchantment: item.Enchantment.Id)),
        ];

        PerkDto CreatePerk(PerkDto template, string rune = null, string enchantment = null)
        {
            var perk = Json.Copy(template);
            perk.FromArtifactId = item.Record.Id;
            perk.FromRuneId = rune;
            perk.FromEnchantId = enchantment;
            return perk;
        }
    }

    sealed record EquippedItem(
        InventoryItemDto Record,
        ItemArtifactDTO Template,
        RuneTemplate Rune,
        EnchantmentTemplate Enchantment
    )
    {
        /// <summary>Whether a rune or enchantment of this level has an effect in the item.</summary>
        public bool CanUse(int level) => ImprovementRules.HasEffect(Template.Level, level);
    }
}
