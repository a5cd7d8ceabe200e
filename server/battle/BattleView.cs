namespace Korvo.LocalServer;

/// <summary>Creates the messages that describe a battle to the client of one side.</summary>
public sealed partial class BattleView(Battle battle, Side side)
{
    /// <summary>How many seconds before the end of a round its countdown appears.</summary>
    const int LastSeconds = 20;

    /// <summary>How many seconds the client shows the notice that healing has become weaker or has ended.</summary>
    const int SecondsOfHealing = 5;

    public BattleInviteCallbackModel Invite()
    {
        var plan = battle.Plan;
        var other = battle.Sides.Find(one => one != side);
        var enemies = other?.Party.Heroes ?? [.. plan.Rounds.Skip(battle.Round).SelectMany(round => round.Enemies)];
        return new()
        {
            Error = ServerError.OK,
            InviteKey = side.Key,
            ServerId = plan.Id,
            Type = plan.Type,
            MissionName = plan.MissionId,
            RoundNumber = battle.Round,
            TeamId = (int)side.Team,
            Team = side.Team,
            PlayerAvatar = side.Party.Avatar,
            Border = side.Party.Frame,
            Rival = other?.Party.Name,
            AvatarEnemy = other?.Party.Avatar,
            BorderEnemy = other?.Party.Frame,
            PlayerClanData = EmblemOf(side.Party),
            EnemyClanData = EmblemOf(other?.Party),
            OpponentsHand = [.. other?.Heroes.Select(EntityOf) ?? []],
            EnemyVisualIds = [.. enemies.Select(enemy => enemy.VisualId).Distinct()],
            BossName = enemies.Find(enemy => enemy.IsBoss) is { } boss ? NameOf(boss) : null,
            UsedFx = AbilitiesOf(enemies.Concat(side.Party.Heroes)),
            BattleModifications = plan.Rounds[battle.Round].Special is { } special
                ? [new() { ModificationId = special.Id, VisualId = special.Id }]
                : [],
            AvailableEmoticons = battle.Rules.Emoticons,
            Debug = battle.IsDebug,
            Step = battle.IsStepByStep,
            SceneId = plan.Scene,
            MapWidth = ArenaMap.Width,
            MapHeight = ArenaMap.Height,
            CellSize = ArenaMap.CellSize,
            Map = battle.Field.Map.Cells,
            VisualProps = battle.Field.Map.Props,
            SpawnPositions = [.. battle.Field.StartsOf(side.Team).Select(Field.PointOf)],
        };
    }

    static ClanHeraldicDto? EmblemOf(Party? party) =>
        party?.Emblem is [var shape, var sign, var shapeColor, var signColor]
            ? new() { Patterns = [shape, sign], Colors = [shapeColor, signColor] }
            : null;

    public BattleUpdateModel Snapshot()
    {
        var all = battle.Field.All;
        var fight = battle.Status == BattleStatus.Update ? battle.Fight : null;
        return new()
        {
            Error = ServerError.OK,
            StepId = battle.StepId,
            status = battle.Status,
            time = battle.ShownSeconds,
            PlaySpeed = battle.Speed,
            CurrentStep = battle.Round,
            MaxStep = battle.Plan.Rounds.Count,
            PowerTeamOne = PowerOf(BattleTeamEnum.TEAM_ONE),
            PowerTeamTwo = PowerOf(BattleTeamEnum.TEAM_TWO),
            entities = [.. all.Select(EntityOf), .. fight?.Shots.Select(EntityOf) ?? []],
            cast =
            [
                .. all.Where(who => fight != null && !IsSeenStunned(who))
                    .Select(who => who.Blow)
                    .OfType<Blow>()
                    .Select(CastOf),
            ],
            fire = [.. battle.Fight?.Impacts.Fires.GroupBy(fire => fire.Id).Select(hits => FireOf([.. hits])) ?? []],
            cells = battle.IsDebug ? Holders() : [],
            Notice = fight == null ? null : NoticeOf(fight),
            Emotions = battle.Chatter.At(battle.StepId),
        };

        // Wounded units count for less, so that the player can see it before the next round. For an opponent who is
        // still placing his heroes, his probable lineup counts.
        int PowerOf(BattleTeamEnum team)
        {
            var rival = battle.Sides.Find(one => one != side && one.Team == team && !one.IsReady);
            return (int)
                (rival == null ? all.FindAll(who => who.Team == team) : battle.LineUp(rival))
                    .Where(who => who.IsAlive)
                    .Sum(who => HeroRules.GetWoundedPower(who.Fighter.Power, who.Vigour));
        }
    }

    FightNotice? NoticeOf(Fight fight)
    {
        if (fight.SecondsLeft <= LastSeconds)
            return new(
                battle.Plan.Type == BattleType.CLAN_BOSS ? "battle.time_short_boss" : "battle.time_short",
                fight.SecondsLeft
            );
        var (key, since) = fight.Impacts.Healing switch
        {
            1 => (null, 0),
            0 => ("battle.healing_ends", battle.Rules.HealingEnds),
            _ => ("battle.healing_tires", battle.Rules.HealingTires),
        };
        return key != null && battle.Seconds < since + SecondsOfHealing ? new(key) : null;
    }

    /// <summary>The player's spells, and his heroes who are not on the grid.</summary>
    public BattlePrivateModel Hand() =>
        new()
        {
            Error = ServerError.OK,
            I = battle.StepId,
            MaxUnits = side.Party.Limit,
            BossWoundCount = battle.Wounds,
            Spells =
            [
                .. side.Spells.Select(card => new BattlePlayerSpell
                {
                    Id = card.Spell.Id,
                    SlotIndex = card.Spell.Slot,
                    Count = side.LeftOf(card),
                    IsUsed = battle.IsUseless(card),
                    Cooldown = (float)card.Resting / Fight.StepsPerSecond,
                }),
            ],
            Units =
            [
                .. side
                    .Heroes.Except(battle.Field.All)
                    .Select(hero => new BattlePlayerUnit
                    {
                        Id = hero.Id,
                        HP = hero.Vigour,
                        Rating = hero.Fighter.Power,
                        Scale = 1,
                    }),
            ],
        };

    /// <summary>
    /// The path that a hero would take, from its end to its start, as the client expects it. It is empty if two players
    /// fight each other, because it would reveal the opponent's units.
    /// </summary>
    public BattleUnitCallbackModel WayOf(Combatant hero)
    {
        var (target, goal) = battle.IsBetweenPlayers ? (null, hero.Cell) : battle.Foresee(hero);
        return new()
        {
            Uid = hero.Id,
            Perks = [],
            TargetUnitId = IdOf(target),
            StartPos = Field.PointOf(hero.Cell),
            PositionPath = target == null ? [] : [.. battle.Field.WayBack(goal).Select(Field.PointOf)],
        };
    }

    public BattleClientLogsModel Log() =>
        new()
        {
            Error = ServerError.OK,
            BattleLogs =
            [
                .. battle.Records.Select(record => new BattleClientLogsModel.LogModel
                {
                    Id = IdOf(record.Who),
                    Round = record.Round,
                    TemplatedId = $"unit_{record.Who.Team}",
                    PlayerId = battle.Sides.Find(one => one.Team == record.Who.Team)?.Party.Player ?? 0,
                    TotalDamageDealt = record.Dealt,
                    TotalDamageGained = record.Taken,
                    UnitHp = record.Health,
                    UnitMaxHp = record.Who.Fighter.Health,
                }),
                .. battle.SpellRecords.Select(record => new BattleClientLogsModel.LogModel
                {
                    Id = record.Spell,
                    Round = record.Round,
                    TemplatedId = record.Spell,
                    PlayerId = record.Side.Party.Player,
                    TotalDamageDealt = record.Dealt,
                    TargetCount = record.Targets,
                    UseCount = record.Casts,
                }),
            ],
        };

    /// <summary>The ids of all abilities that this round may show. The client loads their effects early.</summary>
    List<string> AbilitiesOf(IEnumerable<Fighter> fighters) =>
        [
            .. fighters
                .SelectMany(fighter => (string[])[fighter.Attack, fighter.Skill])
                .Concat(side.Party.Spells.Select(spell => spell.Force.Skill))
                .Concat(battle.Rules.Auras.Select(aura => aura.Tick))
                .Where(ability => !string.IsNullOrEmpty(ability))
                .Union([Blow.Heal, Blow.Harm, Blow.Relief]),
        ];

    /// <summary>
    /// Returns the id by which the client knows a unit. The heroes of two players can have the same ids, so those of
    /// the opponent get a prefix.
    /// </summary>
    string? IdOf(Combatant? who) =>
        who is { Fighter.IsHero: true } && who.Team != side.Team ? "rival-" + who.Id : who?.Id;

    BattleEntity EntityOf(Combatant who)
    {
        var entity = PlainEntityOf(who);
        if (battle.IsDebug)
            AddPlans(entity, who);
        return entity;
    }

    BattleEntity PlainEntityOf(Combatant who) =>
        new()
        {
            Id = IdOf(who),
            Type = EntityTypes.Unit,
            TeamId = (int)who.Team,
            TeamSide = who.Team,
            Name = NameOf(who.Fighter),
            VisualId = who.Fighter.VisualId,
            VisualItemsData = who.Fighter.Looks,
            Class = who.Fighter.Style.Class,
            Level = who.Fighter.Level,
            Rarity = who.Fighter.Rarity,
            Power = who.Fighter.Power,
            IsBoss = who.Fighter.IsBoss,
            Scale = who.Fighter.Size,
            Position = Field.PointOf(who.Cell),
            PositionPath = [],
            Speed = who.Pace,
            DefaultSpeed = Fight.StepsPerSecond / who.Fighter.StepsPerCell,
            State = who.State,
            TargetUnitId = IdOf(who.Target),
            Auras = AurasOf(who),
            TargetPosition = who.ThrownTo is { } goal ? Field.PointOf(goal) : null,
            Health = who.Health,
            HealthMax = who.Fighter.Health,
            Energy = who.Energy,
            EnergyMax = who.Fighter.SkillEnergy,
            AbilityCooldown = who.Readiness,
        };

    /// <summary>
    /// Whether a stun may be shown. The client freezes the model of a stunned unit, so the unit must not be between two
    /// cells, and its own attack must not be hitting in this step.
    /// </summary>
    static bool CanBeSeenStunned(Combatant who) => who is not ({ State: UnitState.walk } or { Blow.StepsLeft: 1 });

    static bool IsSeenStunned(Combatant who) => CanBeSeenStunned(who) && who.Has(Deed.Stun);

    /// <summary>The auras of a unit, only one for each visual, because the client identifies them by it.</summary>
    static BattleEntityAura[] AurasOf(Combatant who)
    {
        if (who.Auras.Count == 0)
            return [];
        var seen = who.Auras.Where(aura => aura.Kind != Deed.Stun || CanBeSeenStunned(who));
        return [.. seen.Select(AuraOf).OfType<BattleEntityAura>().DistinctBy(aura => aura.Id)];
    }

    static BattleEntityAura? AuraOf(Aura aura) =>
        aura.Look is not { } look
            ? null
            : new()
            {
                Id = look.Id,
                VisualId = look.Id,
                Tag = look.Tag,
                LastTime = aura.ShareLeft,
            };

    BattleEntity EntityOf(Blow shot) =>
        new()
        {
            Id = "p" + shot.Id,
            Type = EntityTypes.Projectile,
            TeamId = (int)shot.Owner.Team,
            TeamSide = shot.Owner.Team,
            VisualId = shot.Ability,
            AbilityId = shot.Ability,
            CastId = shot.Id,
            TargetUnitId = IdOf(shot.Target),
            Position = shot.Position,
            PositionPath = [],
            Auras = [],
            VisualItemsData = [],
            State = UnitState.walk,
            Speed = Fight.ShotSpeed * Fight.StepsPerSecond,
        };

    BattleCastModel CastOf(Blow blow) =>
        new()
        {
            uid = blow.Id,
            spellId = blow.Ability,
            visualId = blow.Ability,
            ownerId = IdOf(blow.Owner),
            targetId = IdOf(blow.Target),
            castUpdates = blow.WindUp,
            remainCastUpdates = blow.StepsLeft,
        };

    BattleFireModel FireOf(List<Fire> hits)
    {
        var first = hits[0];
        var targets = hits.FindAll(hit => hit.Target != null);
        bool isSpell = first.Source.Circle > 0;
        return new()
        {
            uid = first.Id,
            spellId = first.Ability,
            spellVisualId = first.Ability,
            ownerId = IdOf(first.Source),
            targetId = targets.Count == 0 ? "" : IdOf(targets[0].Target),
            castUpdates = first.WindUp,
            dmgs = [.. targets.Select(HitOf)],
            pos = isSpell ? Field.PointOf(first.Source.Cell) : null,
            scale = MathF.Sqrt(first.Source.Circle),
        };
    }

    BattleAttackTarget HitOf(Fire fire) =>
        new()
        {
            Target = IdOf(fire.Target),
            Heal = fire.Heal,
            IsCrit = fire.IsCritical,
            IsDodge = fire.IsDodged,
            Damage = fire.Source.Fighter.Style.IsMagic ? 0 : fire.Damage,
            DamageMagic = fire.Source.Fighter.Style.IsMagic ? fire.Damage : 0,
        };

    static string NameOf(Fighter fighter) => fighter.VisualId + ".name";
}
