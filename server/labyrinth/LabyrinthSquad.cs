namespace Korvo.LocalServer;

/// <summary>
/// The units that go through the labyrinth. The squad contains copies of the heroes: upgrades and new gear during
/// the run have no effect until the next run.
/// </summary>
static class LabyrinthSquad
{
    const int LevelsPerGearLevel = 2;

    /// <summary>How many levels recruits are above the enemies in the same column.</summary>
    const int RecruitLevelBonus = 2;
    const Rarity RecruitRarity = Rarity.Rare;

    /// <summary>Fills the squad with copies of the player's strongest heroes, as many as can fight together.</summary>
    public static void AssembleSquad(this Turn turn)
    {
        turn.Account.Labyrinth.Squad.Clear();
        var strongest = turn.Account.Heroes.Where(hero => hero.IsAvailable).OrderByDescending(hero => hero.Rating);
        foreach (var hero in strongest.Take(turn.Account.Limits.BattleHeroLimit))
        {
            turn.AddToSquad(
                new()
                {
                    Id = hero.Id,
                    Hero = Json.Copy(hero),
                    Worn = Json.Copy(turn.FindItems(hero.EquippedArtifacts)),
                }
            );
        }
    }

    /// <summary>Adds a member to the squad, with full health and the effects of the bounties.</summary>
    public static void AddToSquad(this Turn turn, SquadMember member)
    {
        var squad = turn.Account.Labyrinth.Squad;
        member.Number = squad.Count == 0 ? 0 : squad.Max(known => known.Number) + 1;

        // Added first, because the maximum health is only calculated for members.
        squad.Add(member);
        member.Health = turn.GetMaxHealthByUnit()[member.Id];
    }

    /// <summary>The recruits in a tent or a cage, as the client shows them.</summary>
    public static List<LabyrinthCharacterDto> GetRecruits(this Turn turn, LabyrinthRunCell cell) =>
        cell.Strangers.ConvertAll(id => CreateCharacterDto(turn.Content, CreateRecruit(cell, id)));

    public static SquadMember CreateRecruit(LabyrinthRunCell cell, string id) =>
        new()
        {
            Id = $"{cell.Id}-{id}",
            Stranger = id,
            Level = cell.Level + RecruitLevelBonus,
        };

    /// <summary>The squad with its current health and the effects of its bounties.</summary>
    /// <param name="healthBefore">The health of each member before a healing, if the client should animate it.</param>
    public static List<LabyrinthCharacterDto> GetSquad(this Turn turn, Dictionary<string, int>? healthBefore = null)
    {
        var bounties = turn.GetBounties(turn.Account.Labyrinth.Bounties);
        return turn.Account.Labyrinth.Squad.ConvertAll(member =>
        {
            var dto = CreateCharacterDto(turn.Content, member);
            foreach (var bounty in bounties)
            {
                bool suitsAllClasses = bounty.CompatibleRoles.Count == 0;
                if (!suitsAllClasses && !bounty.CompatibleRoles.Contains(dto.UnitRole.UnitClass))
                    continue;

                foreach (var gain in bounty.Characteristics)
                {
                    var parameter = dto.CalculateParameters.Find(parameter => parameter.Id == gain.Id);
                    if (parameter != null)
                        parameter.Value = Math.Max(1, parameter.Value + gain.Value); // some gains are negative
                }
                if (turn.Config.TryGetPerkTemplate(bounty.PerkId, out var perk))
                    dto.UnitPerks.Add(perk);
            }

            dto.UnitNumber = member.Number;
            dto.CurrentHealth = member.Health;
            dto.HealthAfterHeal = member.Health;
            dto.HealthBeforeHeal = healthBefore?.GetValueOrDefault(member.Id) ?? member.Health;
            dto.GearScore = PowerRules.GetPower(dto.CalculateParameters, dto.UnitRole.Id, turn.Content.Tables.Battle);
            return dto;
        });
    }

    public static Dictionary<string, int> GetMaxHealthByUnit(this Turn turn) =>
        turn.GetSquad().ToDictionary(unit => unit.Id, GetMaxHealth);

    /// <summary>Returns the bounties with these ids. Their values depend on the level of the labyrinth.</summary>
    public static List<BountyDto> GetBounties(this Turn turn, List<string> ids)
    {
        int level = turn.GetLabyrinthTemplate(turn.Account.Labyrinth).FirstLevel;
        return
        [
            .. turn
                .Content.Tables.Labyrinth.Bounties.Where(bounty => ids.Contains(bounty.Id))
                .Select(bounty => new BountyDto
                {
                    TemplateId = bounty.Id,
                    VisualId = bounty.Id,
                    PerkId = bounty.Perk,
                    CompatibleRoles = bounty.Classes,
                    Characteristics = bounty.Gains.ConvertAll(gain => new CharacteristicModel
                    {
                        Id = gain.Id,
                        Value = MathF.Round(gain.Value * level),
                    }),
                }),
        ];
    }

    /// <summary>Adds a bounty to the run. Living members gain as much health as their maximum health rises.</summary>
    public static void AddBounty(this Turn turn, string id)
    {
        var maxHealthBefore = turn.GetMaxHealthByUnit();
        turn.Account.Labyrinth.Bounties.Add(id);
        var maxHealthAfter = turn.GetMaxHealthByUnit();
        foreach (var member in turn.Account.Labyrinth.Squad.Where(member => member.Health > 0))
        {
            int maxHealth = maxHealthAfter[member.Id];
            int increase = maxHealth - maxHealthBefore[member.Id];
            member.Health = Math.Clamp(member.Health + increase, 1, maxHealth);
        }
    }

    // ---- units without the effects of bounties ----

    static LabyrinthCharacterDto CreateCharacterDto(GameContent content, SquadMember member)
    {
        // A recruit can be a monster or a hero. Only the player's own heroes have a record.
        var monster = content.Tables.Monsters.Find(monster => monster.Id == member.Stranger);
        if (monster != null)
            return CreateMonsterDto(content, monster, member);
        var (hero, worn) = member.Hero != null ? (member.Hero, member.Worn) : CreateRecruitedHero(content, member);

        var dto = new LabyrinthCharacterDto
        {
            Id = member.Id,
            TemplateId = hero.TemplateId,
            VisualId = hero.VisualId,
            VisualData = content.CreateFighter(hero, worn).Looks,
            CalculateParameters = Json.Copy(hero.CalculateParameters),
            UnitRole = hero.UnitRole,
            UnitPerks = HeroRules.GetActivePerks(hero, worn, content.Config),
            Rarity = hero.Rarity,
            Level = hero.Level,
            GearScore = hero.Rating,
        };
        dto.HealthAfterHeal = GetMaxHealth(dto);
        dto.HealthBeforeHeal = dto.HealthAfterHeal;
        dto.CurrentHealth = dto.HealthAfterHeal;
        return dto;
    }

    /// <summary>Creates the record of a recruited hero, with good gear for his level.</summary>
    static (PlayerUnitDto Hero, List<InventoryItemDto> Worn) CreateRecruitedHero(
        GameContent content,
        SquadMember member
    )
    {
        var template = content.Tables.Heroes.First(hero => hero.Id == member.Stranger);
        int maxGearLevel = 1 + member.Level / LevelsPerGearLevel;
        var worn = GearSelection
            .SelectGear(content.Config, template.Role, member.Level, maxGearLevel, maxRarity: Rarity.Rare)
            .ConvertAll(gear => new InventoryItemDto
            {
                Id = gear.ID,
                Types = ItemType.ITEM,
                TemplateId = gear.ID,
                Count = 1,
            });
        var hero = new PlayerUnitDto
        {
            Id = member.Id,
            TemplateId = template.Id,
            Level = member.Level,
            IsAvailable = true,
            Rarity = template.Rarity > RecruitRarity ? template.Rarity : RecruitRarity,
            Star = content.Tables.HeroStars.Find(star => star.MaxLevel >= member.Level)?.Star ?? 0,
        };
        HeroRules.UpdateHero(hero, worn, content.Tables, content.Config);
        return (hero, worn);
    }

    static LabyrinthCharacterDto CreateMonsterDto(GameContent content, FighterTemplate monster, SquadMember member)
    {
        var parameters = HeroRules.GetParameters(monster, content.Tables, member.Level, RecruitRarity);
        parameters.AddRange(HeroRules.GetDependentCharacteristics(content.Config));
        var dto = new LabyrinthCharacterDto
        {
            Id = member.Id,
            TemplateId = monster.Id,
            VisualId = monster.VisualId,
            VisualData = [],
            CalculateParameters = parameters,
            UnitRole = content.Config.GetRoleConfig(monster.Role),
            UnitPerks = content.Config.UnitPerks.FindAll(perk => monster.Perks.Contains(perk.Id)),
            Rarity = RecruitRarity,
            Level = member.Level,
            GearScore = PowerRules.GetPower(parameters, monster.Role, content.Tables.Battle),
        };
        dto.HealthAfterHeal = GetMaxHealth(dto);
        dto.HealthBeforeHeal = dto.HealthAfterHeal;
        dto.CurrentHealth = dto.HealthAfterHeal;
        return dto;
    }

    static int GetMaxHealth(LabyrinthCharacterDto unit) =>
        Math.Max(1, (int)(unit.CalculateParameters.Find(parameter => parameter.Id == "hp")?.Value ?? 1));
}
