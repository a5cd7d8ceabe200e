namespace Korvo.Protocol;

/// <summary>
/// What a hero is like at a level, with his stars and rarity and in what he wears. Nothing else computes this.
/// </summary>
public static class HeroRules
{
    const string Range = "btl_attack_range";

    /// <summary>
    /// Brings a hero's record up to date: characteristics, power, role, faction, perks, looks, limits and prices.
    /// </summary>
    /// <param name="worn">
    /// The records of the items that the hero wears. One that the tables do not know gives nothing.
    /// </param>
    public static void Apply(PlayerUnitDto hero, List<InventoryItemDto> worn, ServerTables tables, DynamicConfig config)
    {
        var template = tables.HeroTemplate(hero.TemplateId);
        var pieces = Pieces(worn, config);
        var star = tables.HeroStars.Find(x => x.Star == hero.Star);
        var weapon = pieces.Find(piece => piece.Gear.Slot == ArtifactSlot.MAIN_HAND);
        string role = weapon?.Gear.UnitRole ?? template.Role;

        hero.VisualId = template.VisualId;
        hero.EquippedArtifacts = worn.ConvertAll(item => item.Id);
        hero.EquippedVisualItems = [.. pieces.SelectMany(piece => Visuals(piece, config))];
        // The weapon decides the part that a hero plays; its rune, or else an enchantment, the side that he takes.
        hero.UnitRole = config.GetRoleConfig(role);
        hero.Faction =
            pieces
                .Select(piece => piece.Enchantment?.Faction)
                .Prepend(weapon?.Rune?.Faction)
                .FirstOrDefault(faction => faction > FactionType.None)
            ?? template.Faction;
        hero.UnitPerks =
        [
            .. config.UnitPerks.Where(x => template.Perks.Contains(x.Id)),
            .. pieces.SelectMany(piece => Perks(piece, config)),
        ];

        hero.CalculateParameters = Parameters(template, tables, hero.Level, hero.Rarity, hero.Star);
        Add(
            hero.CalculateParameters,
            pieces.SelectMany(Gains).Concat(tables.FactionGains.GetValueOrDefault(hero.Faction, []))
        );
        // Who has another role than his own strikes as far as others who have it.
        if (role != template.Role && hero.CalculateParameters.Find(x => x.Id == Range) is { } range)
            range.Value = tables.Battle.Styles[role].Reach;
        hero.CalculateParameters.AddRange(Spans(config));
        hero.Rating = Power(hero.CalculateParameters, role, tables.Battle);

        var opened = tables.HeroStars.Where(x => x.Star <= hero.Star).Select(x => x.Opens).ToList();
        hero.IsCauUseAmulet = opened.Contains(ArtifactSlot.AMULET);
        hero.IsCanUseRing = opened.Contains(ArtifactSlot.RING);
        hero.MaxLevel = star?.MaxLevel ?? hero.Level;
        SetPrices(hero, template, tables);
    }

    /// <summary>What a player's heroes are worth together: the mightiest, as many as he can lead at a time.</summary>
    public static int SquadPower(IEnumerable<int> ratings, int heroLimit) =>
        ratings.OrderDescending().Take(heroLimit).Sum();

    /// <summary>What somebody is worth who has only this share of his health.</summary>
    public static float WoundedPower(float power, float vigour) => power * MathF.Sqrt(vigour);

    /// <summary>
    /// The hero's perks without those of runes and enchantments that are too weak for their item: these are shown, but
    /// do nothing.
    /// </summary>
    public static List<PerkDto> WorkingPerks(PlayerUnitDto hero, List<InventoryItemDto> worn, DynamicConfig config)
    {
        var pieces = Pieces(worn, config);
        return hero.UnitPerks.FindAll(perk =>
            pieces.Find(piece => piece.Record.Id == perk.FromArtifactId) is not { } piece
            || (
                perk.IsRunePerk
                    ? piece.Takes(piece.Rune?.Level)
                    : !perk.IsEnchantPerk || piece.Takes(piece.Enchantment?.Level)
            )
        );
    }

    /// <summary>
    /// What grows with the level is also raised by rarity and stars; what does not, such as speed, stays as it is.
    /// </summary>
    public static List<CharacteristicModel> Parameters(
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

    /// <summary>What the client puts together by itself, such as the span of damage, but only if it is named.</summary>
    public static IEnumerable<CharacteristicModel> Spans(DynamicConfig config) =>
        config.Characteristics.Values.Where(x => x.IsDependent).Select(x => new CharacteristicModel { Id = x.Id });

    /// <summary>Adds what gear gives to the characteristics of a hero or a worker.</summary>
    public static void Add(List<CharacteristicModel> parameters, IEnumerable<CharacteristicModel> gains)
    {
        foreach (var gain in gains.Where(x => x.Value != 0))
            if (parameters.Find(x => x.Id == gain.Id) is { } parameter)
                parameter.Value += gain.Value;
            else
                parameters.Add(new() { Id = gain.Id, Value = gain.Value });
    }

    /// <summary>
    /// One number by which a player can tell how a battle will go: the side that has more of it usually wins. Its parts
    /// are weighed by many simulated battles.
    /// </summary>
    public static int Power(List<CharacteristicModel> parameters, string role, BattleTables battle) =>
        (int)MathF.Round(Strength(parameters, role, battle));

    /// <summary>
    /// Only bosses have skills like heroes. Of other monsters, whom nobody places either, each point counts for less, and
    /// for least of a giant, who never leaves his place.
    /// </summary>
    public static int PowerOfMonster(
        FighterTemplate monster,
        List<CharacteristicModel> parameters,
        bool isBoss,
        BattleTables battle
    )
    {
        float weight = isBoss ? 1 : 0.82f;
        return (int)MathF.Round(Strength(parameters, monster.Role, battle) * (monster.Girth > 0 ? 0.3f : weight));
    }

    static float Strength(List<CharacteristicModel> parameters, string role, BattleTables battle)
    {
        float blow = (Value("btl_damage_min") + Value("btl_damage_max")) / 2 * (1 + Value("btl_critical") * 0.0075f);
        // Healers have little time to strike, and nobody else heals.
        bool heals = battle.Styles.GetValueOrDefault(role) is { Heals: true };
        float deeds = (heals ? Value("btl_heal") * 1.5f : blow) * Value("btl_attack_speed") / 10;
        // Who reaches far has struck before the others arrive; but they do not come from farther than six cells.
        float reach = 1 + Math.Clamp(Value(Range) - 1, 0, 5) * 0.08f;
        return Value("hp") * (1 + Value("btl_armor") / 40) / 18 + deeds * reach * 1.46f;

        float Value(string id) => parameters.Find(x => x.Id == id)?.Value ?? 0;
    }

    static void SetPrices(PlayerUnitDto hero, FighterTemplate template, ServerTables tables)
    {
        var level = tables.HeroLevels.Find(x => x.Level == hero.Level);
        hero.IsMaxLevel = hero.Level >= hero.MaxLevel || level?.Price == null;
        hero.ExpNeed = level?.ExpNeed ?? 0;
        hero.LevelUpPrice = level?.Price ?? hero.LevelUpPrice;
        hero.UpgradeLevelPrice = Listed(level?.Price);

        var star = tables.HeroStars.Find(x => x.Star == hero.Star + 1);
        hero.IsMaxStar = star == null;
        hero.UpgradeStarPrice = star?.Price ?? [];

        var rarity = tables.HeroRarities.Find(x => x.Rarity == hero.Rarity + 1);
        hero.IsMaxRarity = rarity == null;
        // Until he has joined, his tokens are gathered for the invitation.
        hero.UpgradeRarityTokenCount = hero.IsAvailable ? rarity?.TokenCount ?? 0 : template.InvitationTokens;
        hero.RarityUpPrice = rarity?.Price ?? hero.RarityUpPrice;
        hero.UpgradeRarityPrice = Listed(rarity?.Price);
    }

    static List<ShortItemDto> Listed(ShortItemDto price) => price == null ? [] : [price];

    static List<Piece> Pieces(List<InventoryItemDto> worn, DynamicConfig config) =>
        [
            .. from item in worn
            let gear = config.ItemArtifacts.Find(x => x.ID == item.TemplateId)
            where gear != null
            let rune = config.GetRuneConfig(item.Customization.Rune?.Id)
            select new Piece(item, gear, rune, config.GetEnchantmentConfig(item.Customization.Enchantment?.Id)),
        ];

    static IEnumerable<string> Visuals(Piece piece, DynamicConfig config) =>
        piece
            .Record.Customization.Skins.Select(skin =>
                config.ItemSkinTemplate.Find(x => x.Id == skin.SkinTemplate)?.VisualId
            )
            .OfType<string>()
            .Prepend(piece.Gear.VisualId);

    static IEnumerable<CharacteristicModel> Gains(Piece piece)
    {
        var rolls = piece.Takes(piece.Enchantment?.Level)
            ? piece.Record.Customization.Enchantment.Characteristics
            : null;
        return piece.Gear.Parameters.Concat(
            (rolls ?? []).Select(roll => new CharacteristicModel { Id = roll.Id, Value = roll.Value })
        );
    }

    /// <summary>Copies, each marked with where it comes from.</summary>
    static IEnumerable<PerkDto> Perks(Piece piece, DynamicConfig config)
    {
        var ofRune = piece.Rune?.Effects.Find(effect => effect.UnitRole == piece.Gear.UnitRole)?.Perks ?? [];
        return config
            .UnitPerks.Where(perk => ofRune.Contains(perk.Id))
            .Select(perk => From(perk, rune: piece.Rune.Id))
            .Concat(piece.Gear.PerkTemplates.Select(perk => From(perk)))
            .Concat(
                config
                    .UnitPerks.Where(perk => perk.Id == piece.Enchantment?.Perk)
                    .Select(perk => From(perk, enchantment: piece.Enchantment.Id))
            );

        PerkDto From(PerkDto template, string rune = null, string enchantment = null)
        {
            var perk = Json.Copy(template);
            perk.FromArtifactId = piece.Record.Id;
            perk.FromRuneId = rune;
            perk.FromEnchantId = enchantment;
            return perk;
        }
    }

    sealed record Piece(
        InventoryItemDto Record,
        ItemArtifactDTO Gear,
        RuneTemplate Rune,
        EnchantmentTemplate Enchantment
    )
    {
        /// <summary>Runes and enchantments keep up with items up to one level above their own.</summary>
        public bool Takes(int? level) => Gear.Level - level <= 1;
    }
}
