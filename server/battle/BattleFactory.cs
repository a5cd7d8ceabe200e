namespace Korvo.LocalServer;

using Korvo.Settings.Models;

/// <summary>Creates fighters from heroes and monsters, and the plans for all types of battles.</summary>
public static class BattleFactory
{
    /// <summary>The attack of a hero who fights at a distance with a weapon that is made for close combat.</summary>
    const string ThrowAttack = "bolt";

    /// <summary>Creates the party of a player, with all heroes who have joined him.</summary>
    public static Party CreateParty(this Turn turn, int maxHeroes = int.MaxValue) =>
        new(
            turn.Account.Id,
            [
                .. turn
                    .Account.Heroes.Where(hero => hero.IsAvailable)
                    .Select(hero => turn.Content.CreateFighter(hero, turn.FindItems(hero.EquippedArtifacts))),
            ],
            Math.Min(maxHeroes, turn.Account.Limits.BattleHeroLimit),
            turn.Account.Info.Avatar,
            turn.Account.Info.Frame
        )
        {
            Name = turn.Account.Info.Name,
            Spells = turn.GetBattleSpells(),
            Emblem = turn.FindClan()?.Crest is { } emblem ? [.. emblem.Patterns, .. emblem.Colors] : [],
        };

    public static Fighter CreateFighter(
        this GameContent content,
        PlayerUnitDto hero,
        List<InventoryItemDto> equippedItems
    )
    {
        var config = content.Config;
        var gear = equippedItems
            .Where(record => config.ArtifactsMap.ContainsKey(record.TemplateId))
            .Select(record => (Record: record, Template: config.ArtifactsMap[record.TemplateId]))
            .ToList();
        var weapon = gear.Find(piece => piece.Template.Slot == ArtifactSlot.MAIN_HAND).Template;
        var perks = HeroRules.GetActivePerks(hero, equippedItems, config);
        return CreateHeroFighter(
            content,
            hero.TemplateId,
            hero.UnitRole.Id,
            weapon,
            hero.CalculateParameters,
            perks
        ) with
        {
            Id = hero.Id,
            VisualId = hero.VisualId,
            Level = hero.Level,
            Rarity = hero.Rarity,
            Power = hero.Rating,
            // The client takes a unit without items for a monster, so a hero without items gets a ring, which is
            // invisible.
            Looks =
                gear.Count > 0
                    ? gear.ConvertAll(piece => CreateVisual(piece.Record.Customization, piece.Template, config))
                    : [CreateVisual(new(), config.ItemArtifacts.First(item => item.Slot == ArtifactSlot.RING), config)],
        };
    }

    public static Fighter CreateFighter(this GameContent content, MissionEnemyDto enemy, string id)
    {
        var template = content.Tables.Monsters.First(monster => monster.Id == enemy.VisualId);
        var perks = content.Config.UnitPerks.FindAll(perk => template.Perks.Contains(perk.Id));
        var parameters = HeroRules.GetParameters(template, content.Tables, enemy.Level, enemy.Rarity);
        return CreateBaseFighter(content.Tables.Battle, template.Role, template.Id, parameters, perks) with
        {
            Id = id,
            VisualId = template.VisualId,
            Level = enemy.Level,
            Rarity = enemy.Rarity,
            Power = PowerRules.GetMonsterPower(template, parameters, enemy.IsBoss, content.Tables.Battle),
            IsBoss = enemy.IsBoss,
            Size = GetSize(template, enemy.IsBoss, content.Tables.Battle),
            Girth = template.Girth,
        };
    }

    static float GetSize(FighterTemplate monster, bool isBoss, BattleTables tables)
    {
        if (monster.Size > 0)
            return monster.Size;
        return isBoss ? tables.BossSize : 1;
    }

    /// <summary>Creates the fighter for a member of the labyrinth squad, with his current health.</summary>
    public static Fighter CreateFighter(this GameContent content, LabyrinthCharacterDto character)
    {
        var weapon = character
            .VisualData.Select(look => content.Config.FindFirstArtifactWithVisualId(look.ModelVisualId))
            .FirstOrDefault(gear => gear?.Slot == ArtifactSlot.MAIN_HAND);
        var fighter =
            character.VisualData.Count > 0
                ? CreateHeroFighter(
                    content,
                    character.TemplateId,
                    character.UnitRole.Id,
                    weapon,
                    character.CalculateParameters,
                    character.UnitPerks
                )
                : CreateBaseFighter(
                    content.Tables.Battle,
                    character.UnitRole.Id,
                    character.TemplateId,
                    character.CalculateParameters,
                    character.UnitPerks
                );
        return fighter with
        {
            Id = character.Id,
            VisualId = character.VisualId,
            Level = character.Level,
            Rarity = character.Rarity,
            Power = character.GearScore,
            Looks = character.VisualData,
            Wounds = Math.Max(0, fighter.Health - character.CurrentHealth),
        };
    }

    /// <summary>Creates the plan for the battle of a mission, on the maps of its campaign.</summary>
    public static BattlePlan CreateBattlePlan(
        this GameContent content,
        MissionDTO mission,
        Party party,
        string id,
        int seed
    )
    {
        // The arena is found by its scene and not by the campaign, because battles for citizens take place in the arena
        // of a campaign without belonging to it.
        var arena = content.Tables.Battle.Arenas.Values.First(place => place.Scene == mission.SceneIds[0]);
        // Consecutive missions of a campaign start on different maps. Other battles have no position, only a power.
        int firstMap = content.Config.FindCampaign(mission.Id)?.MissionInfos.IndexOf(mission) ?? mission.Power;
        var special = content.Tables.Battle.Modifications.GetValueOrDefault(mission.Id);
        var rounds = content
            .Tables.Enemies[mission.Id]
            .Select(
                (enemies, round) =>
                    new Round(
                        arena.Maps[(firstMap + round) % arena.Maps.Count],
                        [.. enemies.Select((enemy, index) => content.CreateFighter(enemy, $"e{round}-{index}"))],
                        round >= special?.FirstRound ? special : null
                    )
            );
        var type = mission.MissionType switch
        {
            MissionTypes.GRIND => BattleType.GRIND,
            MissionTypes.EVENT_MISSION or MissionTypes.EVENT_MISSION_BOSS => BattleType.EVENT,
            MissionTypes.DAILY_MISSION or MissionTypes.DAILY_MISSION_BOSS => BattleType.DAILY,
            MissionTypes.SMALL_QUEST_MISSION => BattleType.SMALL_QUEST,
            MissionTypes.TUTORIAL => BattleType.TUTORIAL,
            _ => BattleType.PVE,
        };
        return new(id, type, mission.Id, arena.Scene, [.. rounds], [party], seed);
    }

    /// <summary>Creates the plan for the battle on a floor of the tower.</summary>
    public static BattlePlan CreateBattlePlan(
        this GameContent content,
        TowerMissionClientView floor,
        Party party,
        string id,
        int seed
    )
    {
        var arena = content.Tables.Battle.Arenas[BattleTables.Tower];
        var enemies = floor.Enemies.Select((enemy, index) => content.CreateFighter(enemy, $"e{index}"));
        return new(
            id,
            BattleType.TOWER,
            floor.Id,
            arena.Scene,
            [new(arena.Maps[(floor.Level - 1) % arena.Maps.Count], [.. enemies])],
            [party],
            seed
        );
    }

    /// <summary>
    /// Creates the plan for the battle on a cell of the labyrinth, which has the arena of the tower. A cell always has
    /// the same map.
    /// </summary>
    internal static BattlePlan CreateBattlePlan(
        this GameContent content,
        LabyrinthRunCell cell,
        Party party,
        string id,
        int seed
    )
    {
        var arena = content.Tables.Battle.Arenas[BattleTables.Tower];
        var enemies = cell.Enemies.Select((enemy, index) => content.CreateFighter(enemy, $"e{index}"));
        var map = arena.Maps[(cell.Column + cell.Row) % arena.Maps.Count];
        return new(id, BattleType.LABYRINTH, cell.Id, arena.Scene, [new(map, [.. enemies])], [party], seed);
    }

    /// <summary>Creates the plan for a battle between two players, on the map for tournaments.</summary>
    public static BattlePlan CreateBattlePlan(
        this GameContent content,
        BattleType type,
        Party challenger,
        Party opponent,
        string id,
        int seed
    )
    {
        var arena = content.Tables.Battle.Arenas[BattleTables.Tournament];
        var round = new Round(arena.Maps[0], Enemies: []);
        return new(id, type, MissionId: null, arena.Scene, [round], [challenger, opponent], seed);
    }

    /// <param name="role">The hero's current role. It depends on his weapon, and can differ from his own.</param>
    static Fighter CreateHeroFighter(
        GameContent content,
        string templateId,
        string role,
        ItemArtifactDTO? weapon,
        List<CharacteristicModel> parameters,
        List<PerkDto> perks
    )
    {
        var fighter = CreateBaseFighter(content.Tables.Battle, role, $"{weapon?.Type}", parameters, perks);
        string ownRole = content.Tables.FindHeroTemplate(templateId)?.Role ?? role;
        // A hero's attack range can be longer than that of his role, for example if an assassin throws his knives.
        bool throwsMeleeWeapon = fighter.IsShooter && fighter.Style.Reach == 1;
        string attack = throwsMeleeWeapon ? ThrowAttack : fighter.Attack;

        // A hero whose own role is close combat has a skill with a melee animation. If he carries a bow, the client
        // shows the skill as an ordinary shot instead.
        bool isMeleeSkill = fighter.StrikesWithSkill && content.Tables.Battle.Styles[ownRole].Reach == 1;
        string skill = fighter.IsShooter && isMeleeSkill ? attack : fighter.Skill;
        return fighter with { Attack = attack, Skill = skill };
    }

    static Fighter CreateBaseFighter(
        BattleTables tables,
        string role,
        string attackKey,
        List<CharacteristicModel> parameters,
        List<PerkDto> perks
    )
    {
        var style = tables.Styles[role];
        var skill = perks.Find(perk => !perk.Passive);
        return new()
        {
            Style = style,
            Attack = tables.Attacks.GetValueOrDefault(attackKey, style.Attack),
            Reach = Math.Max(1, (int)GetValue("btl_attack_range")),
            Health = Math.Max(1, (int)GetValue("hp")),
            DamageMin = GetValue("btl_damage_min"),
            DamageMax = GetValue("btl_damage_max"),
            Healing = GetValue("btl_heal"),
            Armour = GetValue("btl_armor"),
            Piercing = Math.Min(GetValue("btl_armor_penetration"), 1),
            Critical = GetValue("btl_critical"),
            // An attack speed of 10 means one attack per second.
            StepsPerBlow = 10 * Fight.StepsPerSecond / Math.Max(1, GetValue("btl_attack_speed")),
            StepsPerCell = Math.Max(1, GetValue("move_speed")),
            Effects = [.. perks.Select(perk => perk.Id).Distinct().SelectMany(perk => tables.Perks[perk])],
            Skill = skill?.Id ?? "",
            SkillEnergy = skill?.Energy ?? 0,
            SkillRest = (int)((skill?.Cooldown ?? 0) * Fight.StepsPerSecond),
        };

        float GetValue(string id) => parameters.Find(parameter => parameter.Id == id)?.Value ?? 0;
    }

    static BattleVisualDto CreateVisual(CustomizationData customization, ItemArtifactDTO gear, DynamicConfig config) =>
        new()
        {
            ModelVisualId = gear.VisualId,
            Rarity = gear.Rarity,
            SkinsVisualIds =
            [
                .. config
                    .ItemSkinTemplate.Where(skin => customization.Skins.Exists(worn => worn.SkinTemplate == skin.Id))
                    .Select(skin => skin.VisualId),
            ],
            Dyes = customization.Dyes.ConvertAll(dye => new BattleDyeData
            {
                DyeVisualId = dye.DyeTemplate,
                LayerIndex = dye.LayerIndex,
            }),
            TransmogVisualId = config
                .TransmogTemplates.Find(transmog => transmog.Id == customization.TransmogTemplate)
                ?.VisualId,
            PatternId = customization.PatternId,
        };
}
