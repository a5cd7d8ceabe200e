/*
 * Translates the current state of a battle into client messages, seen from one side: the
 * invitation, the snapshot of a step, the side's private hand and spells, a hero's predicted path
 * and the closing log. The view holds only the battle and the side, so each message reflects the
 * moment at which it is created. Invitation and snapshot both describe units through CreateEntity,
 * which adds debug data in a debug battle. Unit ids pass through GetClientId, so that entities,
 * casts, hits, paths and logs sent to one side refer to the same unit by the same id. The same
 * unit can therefore have another id in the other side's messages, and a message must not be
 * shared between sides.
 */
namespace Korvo.LocalServer;

/// <summary>Creates the messages that describe a battle to the client of one side.</summary>
public sealed partial class BattleView(Battle battle, Side side)
{
    /// <summary>How many seconds before the end of a round its countdown appears.</summary>
    const int CountdownSeconds = 20;

    /// <summary>How many seconds the client shows the notice that healing has become weaker or has ended.</summary>
    const int HealingNoticeSeconds = 5;

    /// <summary>
    /// Describes the battle from the round that it has reached, so it also serves a player who
    /// joins again later. The round must be a valid index into the plan's rounds even when two
    /// players fight, because the special of that round is looked up in either case.
    /// </summary>
    public BattleInviteCallbackModel CreateInvite()
    {
        var plan = battle.Plan;
        // Null when no second side takes part. The rival's name, avatar, frame, emblem and hand
        // then stay empty, and the enemies come from the plan.
        var other = battle.Sides.Find(one => one != side);
        // Without a rival, the enemies are those of the current round and of the rounds after it.
        // In round 1 of a plan with three rounds, Skip(1) leaves rounds 1 and 2, counted from
        // zero, so visuals and the boss's name cover what is still to come but not what is over.
        var enemies = other?.Party.Heroes ?? [.. plan.Rounds.Skip(battle.Round).SelectMany(round => round.Enemies)];
        return new()
        {
            Error = ServerError.OK,
            InviteKey = side.InviteKey,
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
            PlayerClanData = CreateEmblem(side.Party),
            EnemyClanData = CreateEmblem(other?.Party),
            OpponentsHand = [.. other?.Heroes.Select(CreateEntity) ?? []],
            EnemyVisualIds = [.. enemies.Select(enemy => enemy.VisualId).Distinct()],
            BossName = enemies.Find(enemy => enemy.IsBoss) is { } boss ? GetNameKey(boss) : null,
            UsedFx = GetAbilities(enemies.Concat(side.Party.Heroes)),
            BattleModifications = plan.Rounds[battle.Round].Special is { } special
                ? [new() { ModificationId = special.Id, VisualId = special.Id }]
                : [],
            AvailableEmoticons = battle.Tables.Emoticons,
            Debug = battle.IsDebug,
            Step = battle.IsStepByStep,
            SceneId = plan.Scene,
            MapWidth = ArenaMap.Width,
            MapHeight = ArenaMap.Height,
            CellSize = ArenaMap.CellSize,
            Map = battle.Grid.Map.Cells,
            VisualProps = battle.Grid.Map.Props,
            SpawnPositions = [.. battle.Grid.GetSpawnCells(side.Team).Select(BattleGrid.ToPoint)],
        };
    }

    /// <summary>
    /// An emblem needs exactly four entries in this order: shape, sign, colour of the shape, colour
    /// of the sign. A list of any other length gives null, as does a missing party or emblem.
    /// </summary>
    static ClanHeraldicDto? CreateEmblem(Party? party) =>
        party?.Emblem is [var shape, var sign, var shapeColor, var signColor]
            ? new() { Patterns = [shape, sign], Colors = [shapeColor, signColor] }
            : null;

    /// <summary>
    /// Called for one side at one step; StepId tells which step the data belongs to. Projectiles,
    /// casts and notices are taken from a fight that is under way, while units and hits can also be
    /// sent outside of it.
    /// </summary>
    public BattleUpdateModel CreateSnapshot()
    {
        var all = battle.Grid.Units;
        // Null unless the status is Update, which switches off projectiles, casts and notices
        // together. The hits below read battle.Fight itself instead, so those of the last step
        // still reach the client when that step has changed the status.
        var fight = battle.Status == BattleStatus.Update ? battle.Fight : null;
        // Casts of units that appear stunned are left out, and OfType drops units without an
        // attack. Hit events are grouped by id, so an attack that strikes three targets becomes
        // one fire with three entries instead of three fires.
        return new()
        {
            Error = ServerError.OK,
            StepId = battle.StepId,
            status = battle.Status,
            time = battle.DisplayedSeconds,
            PlaySpeed = battle.Speed,
            CurrentStep = battle.Round,
            MaxStep = battle.Plan.Rounds.Count,
            PowerTeamOne = GetTeamPower(BattleTeamEnum.TEAM_ONE),
            PowerTeamTwo = GetTeamPower(BattleTeamEnum.TEAM_TWO),
            entities = [.. all.Select(CreateEntity), .. fight?.Projectiles.Select(CreateProjectileEntity) ?? []],
            cast =
            [
                .. all.Where(unit => fight != null && !AppearsStunned(unit))
                    .Select(unit => unit.Attack)
                    .OfType<Attack>()
                    .Select(CreateCast),
            ],
            fire =
            [
                .. battle
                    .Fight?.EffectResolver.HitEvents.GroupBy(hitEvent => hitEvent.Id)
                    .Select(hits => CreateFire([.. hits]))
                    ?? [],
            ],
            cells = battle.IsDebug ? GetOccupiedCells() : [],
            Notice = fight == null ? null : GetNotice(fight),
            Emotions = battle.Emoticons.GetEmoticons(battle.StepId),
        };

        // The power of wounded units is reduced, so that the player can see it before the next round. For an opponent
        // who is still placing his heroes, this is the power of his probable lineup.
        int GetTeamPower(BattleTeamEnum team)
        {
            // Only the other side can match, and only until it is ready. The player's own power is
            // counted from the units on the grid even while he is still placing them.
            var placingRival = battle.Sides.Find(one => one != side && one.Team == team && !one.IsReady);
            var units = placingRival == null ? all.FindAll(unit => unit.Team == team) : battle.GetLineup(placingRival);
            // The dead add nothing, and the wounded count by their share of health. The sum stays
            // fractional until the end: 100.6 and 50.7 give 151.3 and are shown as 151, whereas
            // cutting each unit's power first would give 150.
            float power = units
                .Where(unit => unit.IsAlive)
                .Sum(unit => PowerRules.GetWoundedPower(unit.Fighter.Power, unit.HealthRatio));
            return (int)power;
        }
    }

    /// <summary>
    /// At most one notice is sent, and the countdown goes before news about healing. Null means
    /// that there is nothing to show in this step.
    /// </summary>
    FightNotice? GetNotice(Fight fight)
    {
        // The limit is inclusive: with 20 seconds left the countdown is sent, with 21 it is not.
        // The seconds go along with it, so it is sent anew with each snapshot until the round
        // ends.
        if (fight.SecondsLeft <= CountdownSeconds)
        {
            bool isClanBoss = battle.Plan.Type == BattleType.CLAN_BOSS;
            return new(isClanBoss ? "battle.time_short_boss" : "battle.time_short", fight.SecondsLeft);
        }

        // A factor of 1 is undiminished healing and needs no notice, 0 is its end, and anything
        // else means that it has become weaker. Each case brings the time from the tables at which
        // that phase starts.
        var (key, startSeconds) = fight.EffectResolver.HealingFactor switch
        {
            1 => (null, 0),
            0 => ("battle.healing_ends", battle.Tables.HealingEnds),
            _ => ("battle.healing_tires", battle.Tables.HealingTires),
        };
        // Measures the age of the phase by the elapsed time, so nobody has to remember whether the
        // notice was sent. If healing grew weaker at 60 seconds, the notice would go out with the
        // snapshots before second 65.
        bool isNew = battle.ElapsedSeconds < startSeconds + HealingNoticeSeconds;
        return key != null && isNew ? new(key) : null;
    }

    /// <summary>The player's spells, and his heroes who are not on the grid.</summary>
    public BattlePrivateModel CreatePrivateState() =>
        new()
        {
            Error = ServerError.OK,
            I = battle.StepId,
            MaxUnits = side.Party.Limit,
            BossWoundCount = battle.BossWounds,
            Spells =
            [
                .. side.Spells.Select(card => new BattlePlayerSpell
                {
                    Id = card.Spell.Id,
                    SlotIndex = card.Spell.Slot,
                    Count = side.GetRemainingCasts(card),
                    IsUsed = battle.IsSpellUseless(card),
                    Cooldown = (float)card.CooldownSteps / Fight.StepsPerSecond,
                }),
            ],
            Units =
            [
                .. side
                    .Heroes.Except(battle.Grid.Units)
                    .Select(hero => new BattlePlayerUnit
                    {
                        Id = hero.Id,
                        HP = hero.HealthRatio,
                        Rating = hero.Fighter.Power,
                        Scale = 1,
                    }),
            ],
        };

    /// <summary>
    /// The path that a hero would take, from its end to its start, as the client expects it. It is empty if two players
    /// fight each other, because it would reveal the opponent's units.
    /// </summary>
    public BattleUnitCallbackModel CreatePath(BattleUnit hero)
    {
        var path = new BattleUnitCallbackModel
        {
            Uid = hero.Id,
            Perks = [],
            StartPos = BattleGrid.ToPoint(hero.Cell),
            PositionPath = [],
        };
        // Returns before any prediction is made, so the hero's own id and cell are all that the
        // answer contains.
        if (battle.IsBetweenPlayers)
            return path;

        // Has to come before the path is read, because the prediction is what leaves the path to
        // this goal in the grid. Another prediction in between could replace it.
        var (target, goal) = battle.PredictTarget(hero);
        // Without a target the path stays empty and the goal is not used.
        if (target != null)
        {
            path.TargetUnitId = GetClientId(target);
            // The grid still knows the path that was found for this prediction.
            path.PositionPath = [.. battle.Grid.GetReversedPath(goal).Select(BattleGrid.ToPoint)];
        }
        return path;
    }

    /// <summary>
    /// Unit records come first, then spell records, both in the order in which the battle keeps
    /// them. A unit whose team has no side, such as an enemy from the plan, gets 0 as its player.
    /// Spells have no unit id, so the spell's id fills both id fields, and targets and casts are
    /// counted for them instead of health.
    /// </summary>
    public BattleClientLogsModel CreateLog() =>
        new()
        {
            Error = ServerError.OK,
            BattleLogs =
            [
                .. battle.UnitRecords.Select(record => new BattleClientLogsModel.LogModel
                {
                    Id = GetClientId(record.Unit),
                    Round = record.Round,
                    TemplatedId = $"unit_{record.Unit.Team}",
                    PlayerId = battle.Sides.Find(one => one.Team == record.Unit.Team)?.Party.Player ?? 0,
                    TotalDamageDealt = record.Dealt,
                    TotalDamageGained = record.Taken,
                    UnitHp = record.Health,
                    UnitMaxHp = record.Unit.Fighter.Health,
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
    List<string> GetAbilities(IEnumerable<Fighter> fighters) =>
        [
            .. fighters
                .SelectMany(fighter => (string[])[fighter.Attack, fighter.Skill])
                .Concat(side.Party.Spells.Select(spell => spell.Fighter.Skill))
                .Concat(battle.Tables.Auras.Select(aura => aura.Tick))
                .Where(ability => !string.IsNullOrEmpty(ability))
                .Union([Attack.HealAbility, Attack.HarmAbility, Attack.RegenerationAbility]),
        ];

    /// <summary>
    /// Returns the id by which the client knows a unit. The heroes of two players can have the same ids, so those of
    /// the opponent get a prefix.
    /// </summary>
    string? GetClientId(BattleUnit? unit) =>
        unit is { Fighter.IsHero: true } && unit.Team != side.Team ? "rival-" + unit.Id : unit?.Id;

    /// <summary>
    /// Invitation and snapshot both come through here, so in a debug battle the rival's hand in the
    /// invitation carries the debug data too.
    /// </summary>
    BattleEntity CreateEntity(BattleUnit unit)
    {
        var entity = CreateUnitEntity(unit);
        if (battle.IsDebug)
            AddDebugData(entity, unit);
        return entity;
    }

    /// <summary>
    /// DefaultSpeed is in cells per second: 20 steps per second and 5 steps per cell would give 4.
    /// Speed is what the unit moves at now, so the two can differ. The target's id is translated
    /// like the unit's own, otherwise the client could not find a rival's hero by it.
    /// </summary>
    BattleEntity CreateUnitEntity(BattleUnit unit) =>
        new()
        {
            Id = GetClientId(unit),
            Type = EntityTypes.Unit,
            TeamId = (int)unit.Team,
            TeamSide = unit.Team,
            Name = GetNameKey(unit.Fighter),
            VisualId = unit.Fighter.VisualId,
            VisualItemsData = unit.Fighter.Looks,
            Class = unit.Fighter.Style.Class,
            Level = unit.Fighter.Level,
            Rarity = unit.Fighter.Rarity,
            Power = unit.Fighter.Power,
            IsBoss = unit.Fighter.IsBoss,
            Scale = unit.Fighter.Size,
            Position = BattleGrid.ToPoint(unit.Cell),
            PositionPath = [],
            Speed = unit.MoveSpeed,
            DefaultSpeed = Fight.StepsPerSecond / unit.Fighter.StepsPerCell,
            State = unit.State,
            TargetUnitId = GetClientId(unit.Target),
            Auras = CreateAuras(unit),
            TargetPosition = unit.ThrowTarget is { } goal ? BattleGrid.ToPoint(goal) : null,
            Health = unit.Health,
            HealthMax = unit.Fighter.Health,
            Energy = unit.Energy,
            EnergyMax = unit.Fighter.SkillEnergy,
            AbilityCooldown = unit.SkillReadiness,
        };

    /// <summary>
    /// Whether a stun may be shown. The client freezes the model of a stunned unit, so the unit must not be between two
    /// cells, and its own attack must not be hitting in this step.
    /// </summary>
    static bool CanShowStun(BattleUnit unit) => unit is not ({ State: UnitState.walk } or { Attack.StepsLeft: 1 });

    /// <summary>
    /// Also decides whether a cast is sent. A stunned unit whose attack hits in this step does not
    /// appear stunned yet, so its cast stays in the snapshot for that last step.
    /// </summary>
    static bool AppearsStunned(BattleUnit unit) => CanShowStun(unit) && unit.HasAura(EffectKind.Stun);

    /// <summary>
    /// The auras of a unit, at most one with each visual, because the client identifies an aura by its visual.
    /// </summary>
    static BattleEntityAura[] CreateAuras(BattleUnit unit)
    {
        if (unit.Auras.Count == 0)
            return [];
        // Only a stun is ever held back. The unit keeps the aura, so a later snapshot shows it
        // once the unit stands on a cell and its hit is done.
        var shown = unit.Auras.Where(aura => aura.Kind != EffectKind.Stun || CanShowStun(unit));
        var entities = shown.Select(CreateAura).OfType<BattleEntityAura>(); // skips null
        // Of several auras with one visual the first in the unit's list wins, and the time shown
        // is that one's, even if another lasts longer.
        return [.. entities.DistinctBy(aura => aura.Id)];
    }

    /// <summary>Null if the client does not show the aura.</summary>
    static BattleEntityAura? CreateAura(Aura aura) =>
        aura.Visual == null
            ? null
            : new()
            {
                Id = aura.Visual.Id,
                VisualId = aura.Visual.Id,
                Tag = aura.Visual.Tag,
                LastTime = aura.RemainingFraction,
            };

    /// <summary>
    /// The prefix keeps a projectile's id apart from the attack's own, which goes into CastId and
    /// equals the uid of the cast and of the fire. The client can connect the three by it.
    /// Multiplying by the steps per second turns a speed per step into one per second.
    /// </summary>
    BattleEntity CreateProjectileEntity(Attack attack) =>
        new()
        {
            Id = "p" + attack.Id,
            Type = EntityTypes.Projectile,
            TeamId = (int)attack.Owner.Team,
            TeamSide = attack.Owner.Team,
            VisualId = attack.Ability,
            AbilityId = attack.Ability,
            CastId = attack.Id,
            TargetUnitId = GetClientId(attack.Target),
            Position = attack.Position,
            PositionPath = [],
            Auras = [],
            VisualItemsData = [],
            State = UnitState.walk,
            Speed = Fight.ShotSpeed * Fight.StepsPerSecond,
        };

    /// <summary>
    /// Sends the whole wind-up and what remains of it. With 8 steps of wind-up and 2 left, the
    /// client can tell that three quarters have passed.
    /// </summary>
    BattleCastModel CreateCast(Attack attack) =>
        new()
        {
            uid = attack.Id,
            spellId = attack.Ability,
            visualId = attack.Ability,
            ownerId = GetClientId(attack.Owner),
            targetId = GetClientId(attack.Target),
            castUpdates = attack.WindUpSteps,
            remainCastUpdates = attack.StepsLeft,
        };

    /// <summary>
    /// Expects the hits of one id and at least one of them, which grouping guarantees. What they
    /// have in common is read from the first.
    /// </summary>
    BattleFireModel CreateFire(List<HitEvent> hits)
    {
        var first = hits[0];
        // An event without a target marks an attack that struck nobody. It still produces a fire,
        // with an empty target id and no damage entries, so that the effect can be shown.
        var targets = hits.FindAll(hit => hit.Target != null);
        // A source with a radius acts on an area, so the client gets its place and size; other
        // sources send no position. A squared radius of 9 becomes a scale of 3.
        bool isSpell = first.Source.SquaredRadius > 0;
        return new()
        {
            uid = first.Id,
            spellId = first.Ability,
            spellVisualId = first.Ability,
            ownerId = GetClientId(first.Source),
            targetId = targets.Count == 0 ? "" : GetClientId(targets[0].Target),
            castUpdates = first.WindUpSteps,
            dmgs = [.. targets.Select(CreateHit)],
            pos = isSpell ? BattleGrid.ToPoint(first.Source.Cell) : null,
            scale = MathF.Sqrt(first.Source.SquaredRadius),
        };
    }

    /// <summary>
    /// The attacker's style decides which of the two damage fields is filled, and the other is 0. A
    /// magic hit of 40 is sent as Damage 0 and DamageMagic 40.
    /// </summary>
    BattleAttackTarget CreateHit(HitEvent hitEvent) =>
        new()
        {
            Target = GetClientId(hitEvent.Target),
            Heal = hitEvent.Heal,
            IsCrit = hitEvent.IsCritical,
            IsDodge = hitEvent.IsDodged,
            Damage = hitEvent.Source.Fighter.Style.IsMagic ? 0 : hitEvent.Damage,
            DamageMagic = hitEvent.Source.Fighter.Style.IsMagic ? hitEvent.Damage : 0,
        };

    /// <summary>
    /// Gives a key for the client to look up, not a readable name: the visual "wolf" becomes
    /// "wolf.name".
    /// </summary>
    static string GetNameKey(Fighter fighter) => fighter.VisualId + ".name";
}
