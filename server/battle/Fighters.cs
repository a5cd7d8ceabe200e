namespace Korvo.LocalServer;

using Korvo.Settings.Models;

/// <summary>Creates fighters from heroes and monsters, and the plans for all types of battles.</summary>
public static class Fighters
{
    /// <summary>The attack of a hero who fights at a distance with a weapon that is made for close combat.</summary>
    const string Throw = "bolt";

    /// <summary>Creates the party of a player, with all heroes who have joined him.</summary>
    public static Party PartyOf(this Turn turn, int limit = int.MaxValue) =>
        new(
            turn.Account.Id,
            [
                .. turn
                    .Account.Heroes.Where(hero => hero.IsAvailable)
                    .Select(hero => turn.Content.FighterOf(hero, turn.Records(hero.EquippedArtifacts))),
            ],
            Math.Min(limit, turn.Account.Limits.BattleHeroLimit),
            turn.Account.Info.Avatar,
            turn.Account.Info.Frame
        )
        {
            Name = turn.Account.Info.Name,
            Spells = turn.SpellsToTake(),
            Emblem = turn.Clan()?.Crest is { } emblem ? [.. emblem.Patterns, .. emblem.Colors] : [],
        };

    public static Fighter FighterOf(this GameContent content, PlayerUnitDto hero, List<InventoryItemDto> worn)
    {
        var config = content.Config;
        var gear = worn.Where(record => config.ArtifactsMap.ContainsKey(record.TemplateId))
            .Select(record => (Record: record, Template: config.ArtifactsMap[record.TemplateId]))
            .ToList();
        var weapon = gear.Find(piece => piece.Template.Slot == ArtifactSlot.MAIN_HAND).Template;
        var perks = HeroRules.GetActivePerks(hero, worn, config);
        return MakeHero(content, hero.TemplateId, hero.UnitRole.Id, weapon, hero.CalculateParameters, perks) with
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
                    ? gear.ConvertAll(piece => LookOf(piece.Record.Customization, piece.Template, config))
                    : [LookOf(new(), config.ItemArtifacts.First(item => item.Slot == ArtifactSlot.RING), config)],
        };
    }

    public static Fighter FighterOf(this GameContent content, MissionEnemyDto enemy, string id)
    {
        var template = content.Rules.Monsters.First(monster => monster.Id == enemy.VisualId);
        var perks = content.Config.UnitPerks.FindAll(perk => template.Perks.Contains(perk.Id));
        var parameters = HeroRules.Parameters(template, content.Rules, enemy.Level, enemy.Rarity);
        return Make(content.Rules.Battle, template.Role, template.Id, parameters, perks) with
        {
            Id = id,
            VisualId = template.VisualId,
            Level = enemy.Level,
            Rarity = enemy.Rarity,
            Power = HeroRules.GetMonsterPower(template, parameters, enemy.IsBoss, content.Rules.Battle),
            IsBoss = enemy.IsBoss,
            Size = SizeOf(template, enemy.IsBoss, content.Rules.Battle),
            Girth = template.Girth,
        };
    }

    static float SizeOf(FighterTemplate monster, bool isBoss, BattleTables tables)
    {
        if (monster.Size > 0)
            return monster.Size;
        return isBoss ? tables.BossSize : 1;
    }

    /// <summary>Creates the fighter for a member of the labyrinth squad, with his current health.</summary>
    public static Fighter FighterOf(this GameContent content, LabyrinthCharacterDto who)
    {
        var weapon = who
            .VisualData.Select(look => content.Config.FindFirstArtifactWithVisualId(look.ModelVisualId))
            .FirstOrDefault(gear => gear?.Slot == ArtifactSlot.MAIN_HAND);
        var fighter =
            who.VisualData.Count > 0
                ? MakeHero(content, who.TemplateId, who.UnitRole.Id, weapon, who.CalculateParameters, who.UnitPerks)
                : Make(content.Rules.Battle, who.UnitRole.Id, who.TemplateId, who.CalculateParameters, who.UnitPerks);
        return fighter with
        {
            Id = who.Id,
            VisualId = who.VisualId,
            Level = who.Level,
            Rarity = who.Rarity,
            Power = who.GearScore,
            Looks = who.VisualData,
            Wounds = Math.Max(0, fighter.Health - who.CurrentHealth),
        };
    }

    /// <summary>Creates the plan for the battle of a mission, on the maps of its campaign.</summary>
    public static BattlePlan PlanOf(this GameContent content, MissionDTO mission, Party party, string id, int seed)
    {
        // The scene identifies the arena, because a battle for a citizen belongs to no campaign but uses the arena of
        // one.
        var arena = content.Rules.Battle.Arenas.Values.First(place => place.Scene == mission.SceneIds[0]);
        int first = content.Config.FindCampaign(mission.Id)?.MissionInfos.IndexOf(mission) ?? mission.Power;
        var special = content.Rules.Battle.Modifications.GetValueOrDefault(mission.Id);
        var rounds = content
            .Rules.Enemies[mission.Id]
            .Select(
                (enemies, round) =>
                    new Round(
                        arena.Maps[(first + round) % arena.Maps.Count],
                        [.. enemies.Select((enemy, index) => content.FighterOf(enemy, $"e{round}-{index}"))],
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
    public static BattlePlan PlanOf(
        this GameContent content,
        TowerMissionClientView floor,
        Party party,
        string id,
        int seed
    )
    {
        var halls = content.Rules.Battle.Arenas[BattleTables.Tower];
        var enemies = floor.Enemies.Select((enemy, index) => content.FighterOf(enemy, $"e{index}"));
        return new(
            id,
            BattleType.TOWER,
            floor.Id,
            halls.Scene,
            [new(halls.Maps[(floor.Level - 1) % halls.Maps.Count], [.. enemies])],
            [party],
            seed
        );
    }

    /// <summary>Creates the plan for the battle on a cell of the labyrinth. A cell always has the same map.</summary>
    internal static BattlePlan PlanOf(this GameContent content, LabyrinthPlace place, Party party, string id, int seed)
    {
        var halls = content.Rules.Battle.Arenas[BattleTables.Tower];
        var enemies = place.Enemies.Select((enemy, index) => content.FighterOf(enemy, $"e{index}"));
        var map = halls.Maps[(place.Column + place.Row) % halls.Maps.Count];
        return new(id, BattleType.LABYRINTH, place.Id, halls.Scene, [new(map, [.. enemies])], [party], seed);
    }

    /// <summary>Creates the plan for a battle between two players, on the map for tournaments.</summary>
    public static BattlePlan PlanOf(
        this GameContent content,
        BattleType type,
        Party one,
        Party two,
        string id,
        int seed
    )
    {
        var arena = content.Rules.Battle.Arenas[BattleTables.Tournament];
        return new(id, type, null, arena.Scene, [new(arena.Maps[0], [])], [one, two], seed);
    }

    static Fighter MakeHero(
        GameContent content,
        string template,
        string role,
        ItemArtifactDTO? weapon,
        List<CharacteristicModel> parameters,
        List<PerkDto> perks
    )
    {
        var fighter = Make(content.Rules.Battle, role, $"{weapon?.Type}", parameters, perks);
        string ownRole = content.Rules.HeroTemplate(template)?.Role ?? role;
        string attack = fighter.IsShooter && fighter.Style.Reach == 1 ? Throw : fighter.Attack;
        // A hero whose own role is close combat has a skill with a melee animation. If he carries a bow, the client
        // shows the skill as an ordinary shot instead.
        bool shootsWhatHeStruck =
            fighter.IsShooter && fighter.StrikesWithSkill && content.Rules.Battle.Styles[ownRole].Reach == 1;
        return fighter with { Attack = attack, Skill = shootsWhatHeStruck ? attack : fighter.Skill };
    }

    static Fighter Make(
        BattleTables tables,
        string role,
        string attacker,
        List<CharacteristicModel> parameters,
        List<PerkDto> perks
    )
    {
        var style = tables.Styles[role];
        var skill = perks.Find(perk => !perk.Passive);
        return new()
        {
            Style = style,
            Attack = tables.Attacks.GetValueOrDefault(attacker, style.Attack),
            Reach = Math.Max(1, (int)Value("btl_attack_range")),
            Health = Math.Max(1, (int)Value("hp")),
            DamageMin = Value("btl_damage_min"),
            DamageMax = Value("btl_damage_max"),
            Healing = Value("btl_heal"),
            Armour = Value("btl_armor"),
            Piercing = Math.Min(Value("btl_armor_penetration"), 1),
            Critical = Value("btl_critical"),
            // An attack speed of 10 means one attack per second.
            StepsPerBlow = 10 * Fight.StepsPerSecond / Math.Max(1, Value("btl_attack_speed")),
            StepsPerCell = Math.Max(1, Value("move_speed")),
            Effects = [.. perks.Select(perk => perk.Id).Distinct().SelectMany(perk => tables.Perks[perk])],
            Skill = skill?.Id ?? "",
            SkillEnergy = skill?.Energy ?? 0,
            SkillRest = (int)((skill?.Cooldown ?? 0) * Fight.StepsPerSecond),
        };

        float Value(string id) => parameters.Find(parameter => parameter.Id == id)?.Value ?? 0;
    }

    static BattleVisualDto LookOf(CustomizationData look, ItemArtifactDTO gear, DynamicConfig config) =>
        new()
        {
            ModelVisualId = gear.VisualId,
            Rarity = gear.Rarity,
            SkinsVisualIds =
            [
                .. config
                    .ItemSkinTemplate.Where(skin => look.Skins.Exists(worn => worn.SkinTemplate == skin.Id))
                    .Select(skin => skin.VisualId),
            ],
            Dyes = look.Dyes.ConvertAll(dye => new BattleDyeData
            {
                DyeVisualId = dye.DyeTemplate,
                LayerIndex = dye.LayerIndex,
            }),
            TransmogVisualId = config
                .TransmogTemplates.Find(transmog => transmog.Id == look.TransmogTemplate)
                ?.VisualId,
            PatternId = look.PatternId,
        };
}
