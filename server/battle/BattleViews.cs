/*
 * Builds client messages about a battle as extension methods that keep no state and read the
 * battle anew at each call. InviteFor and HandOf depend on a side, while Snapshot is the same for
 * all who watch, since units go by their own ids without regard to who receives them. The private
 * helpers turn combatants, shots and blows into the parts of those messages. Auras, spells and
 * emoticons are sent as empty lists.
 */
namespace Korvo.LocalServer;

using System.Numerics;
using Korvo.Battle.Model;

/// <summary>A battle as clients are told of it.</summary>
public static class BattleViews
{
    /// <summary>
    /// The side must belong to this battle, since its rival is found as the first side that is not
    /// this one. Key, team, avatar and start cells are those of the invited side.
    /// </summary>
    public static BattleInviteCallbackModel InviteFor(this Battle battle, Side side)
    {
        var (plan, other) = (battle.Plan, battle.Sides.Find(one => one != side));
        // A rival's heroes if there is one, otherwise the enemies from the current round onwards.
        // In round 2, Skip(2) passes over rounds 0 and 1, so enemies already beaten are not
        // announced.
        var enemies = other?.Party.Heroes ?? [.. plan.Rounds.Skip(battle.Round).SelectMany(round => round.Enemies)];
        // Union removes duplicates as well as adding the three shared effects, so an attack that
        // several fighters have is listed once.
        return new()
        {
            Error = ServerError.OK, InviteKey = side.Key, ServerId = plan.Id, Type = plan.Type, MissionName = plan.MissionId, RoundNumber = battle.Round,
            TeamId = (int)side.Team, Team = side.Team, PlayerAvatar = side.Party.Avatar, Border = side.Party.Frame,
            AvatarEnemy = other?.Party.Avatar, BorderEnemy = other?.Party.Frame,
            OpponentsHand = [.. other?.Heroes.Select(battle.EntityOf) ?? []],
            EnemyVisualIds = [.. enemies.Select(enemy => enemy.VisualId).Distinct()],
            BossName = enemies.Find(enemy => enemy.IsBoss) is { } boss ? NameOf(boss) : null,
            UsedFx = [.. enemies.Concat(side.Party.Heroes).Select(fighter => fighter.Attack).Union([Blow.Heal, Blow.Harm, Blow.Relief])],
            SceneId = plan.Scene, MapWidth = ArenaMap.Width, MapHeight = ArenaMap.Height, CellSize = ArenaMap.CellSize,
            Map = battle.Field.Map.Cells, VisualProps = battle.Field.Map.Props, SpawnPositions = [.. battle.Field.StartsOf(side.Team).Select(Field.PointOf)],
        };
    }

    /// <summary>
    /// Needs battle.Fight to be set while the status is Update, because the shots are read from it
    /// without a check. The fires do allow for null and do not depend on the status, so impacts can
    /// still be sent after the fighting has stopped.
    /// </summary>
    public static BattleUpdateModel Snapshot(this Battle battle)
    {
        var all = battle.Field.All;
        bool isFighting = battle.Status == BattleStatus.Update;
        return new()
        {
            Error = ServerError.OK, StepId = battle.StepId, status = battle.Status, time = battle.Seconds, PlaySpeed = battle.Speed,
            CurrentStep = battle.Round, MaxStep = battle.Plan.Rounds.Count,
            PowerTeamOne = PowerOf(BattleTeamEnum.TEAM_ONE), PowerTeamTwo = PowerOf(BattleTeamEnum.TEAM_TWO),
            entities = [.. all.Select(battle.EntityOf), .. isFighting ? battle.Fight.Shots.Select(EntityOf) : []],
            cast = [.. all.Where(who => isFighting && who.Blow != null).Select(who => CastOf(who.Blow))],
            fire = [.. battle.Fight?.Impacts.Fires ?? []],
            cells = [], Emotions = [],
        };

        // Living units count with their full power, whatever health they have left. The total
        // falls only when one dies: 100 and 80 stay 180 until then.
        int PowerOf(BattleTeamEnum team) => all.Where(who => who.Team == team && who.IsAlive).Sum(who => who.Fighter.Power);
    }

    /// <summary>The heroes who are not on the field.</summary>
    public static BattlePrivateModel HandOf(this Battle battle, Side side) => new()
    {
        Error = ServerError.OK, I = battle.StepId, MaxUnits = side.Party.Limit, Spells = [],
        Units = [.. side.Heroes.Except(battle.Field.All).Select(hero => new BattlePlayerUnit
        {
            Id = hero.Id, HP = hero.Vigour, Rating = hero.Fighter.Power, Scale = 1,
        })],
    };

    /// <summary>The client turns the path round. Between players it would give the other's places away.</summary>
    public static BattleUnitCallbackModel WayOf(this Battle battle, Combatant hero)
    {
        // Between players no target is foreseen at all. The null target then empties both the path
        // and the target id below, and the hero's cell merely fills the place of the goal.
        var (target, goal) = battle.IsBetweenPlayers ? (null, hero.Cell) : battle.Foresee(hero);
        // The path runs from the goal back to the hero. WayBack takes the goal that Foresee has
        // returned, so it is asked only after that call and only if there is a target.
        return new()
        {
            Uid = hero.Id, Perks = [], TargetUnitId = target?.Id, StartPos = Field.PointOf(hero.Cell),
            PositionPath = target == null ? [] : [.. battle.Field.WayBack(goal).Select(Field.PointOf)],
        };
    }

    /// <summary>
    /// Takes the totals as they stand and stamps them with the current round, so it has to be
    /// called before the battle moves on to the next one. A team without a side is logged under
    /// player 0.
    /// </summary>
    internal static BattleClientLogsModel.LogModel LogOf(this Battle battle, Combatant who) => new()
    {
        Id = who.Id, Round = battle.Round, PlayerId = battle.Sides.Find(side => side.Team == who.Team)?.Party.Player ?? 0, TemplatedId = $"unit_{who.Team}",
        TotalDamageDealt = who.Dealt, TotalDamageGained = who.Taken, UnitHp = who.Health, UnitMaxHp = who.Fighter.Health,
    };

    /// <summary>
    /// Bosses are drawn at the size that the rules give, all others at 1. DefaultSpeed is the steps
    /// per second divided by the steps per cell, thus cells per second, while Speed is the present
    /// pace.
    /// </summary>
    static BattleEntity EntityOf(this Battle battle, Combatant who) => new()
    {
        Id = who.Id, Type = "battle_unit", TeamId = (int)who.Team, TeamSide = who.Team, Name = NameOf(who.Fighter),
        VisualId = who.Fighter.VisualId, VisualItemsData = who.Fighter.Looks, Class = who.Fighter.Style.Class,
        Level = who.Fighter.Level, Rarity = who.Fighter.Rarity, Power = who.Fighter.Power,
        IsBoss = who.Fighter.IsBoss, Scale = who.Fighter.IsBoss ? battle.Rules.BossSize : 1,
        Position = Field.PointOf(who.Cell), PositionPath = [], Speed = who.Pace, DefaultSpeed = Fight.StepsPerSecond / who.Fighter.StepsPerCell,
        State = who.State, TargetUnitId = who.Target?.Id, Auras = [],
        Health = who.Health, HealthMax = who.Fighter.Health, Energy = who.Energy, EnergyMax = who.Fighter.SkillEnergy, AbilityCooldown = who.Readiness,
    };

    /// <summary>
    /// A shot must have a target, whose id is read without a check. CastId repeats the uid of the
    /// blow's cast, and the prefix keeps the shot's own id different from it.
    /// </summary>
    static BattleEntity EntityOf(Blow shot) => new()
    {
        Id = "p" + shot.Id, Type = "projectile", TeamId = (int)shot.Owner.Team, TeamSide = shot.Owner.Team, VisualId = shot.Ability, AbilityId = shot.Ability,
        CastId = shot.Id, TargetUnitId = shot.Target.Id, Position = shot.Position, PositionPath = [], Auras = [], VisualItemsData = [],
        State = UnitState.walk, Speed = Fight.ShotSpeed * Fight.StepsPerSecond,
    };

    /// <summary>
    /// The target is required here too. The client gets the full wind-up along with the steps left
    /// and can work out how far the blow has come.
    /// </summary>
    static BattleCastModel CastOf(Blow blow) => new()
    {
        uid = blow.Id, spellId = blow.Ability, visualId = blow.Ability, ownerId = blow.Owner.Id, targetId = blow.Target.Id,
        castUpdates = blow.WindUp, remainCastUpdates = blow.StepsLeft,
    };

    static string NameOf(Fighter fighter) => fighter.VisualId + ".name";
}
