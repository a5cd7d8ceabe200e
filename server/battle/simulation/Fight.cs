namespace Korvo.LocalServer;

/// <summary>
/// The fight of one round: the units move and attack until one side is dead or the time is up. The same grid and the
/// same random numbers always produce the same fight. It uses no clock, socket or storage.
/// </summary>
public sealed class Fight
{
    public const int StepsPerSecond = 10;

    /// <summary>Steps from the start of a melee attack until it hits. Matches the animations of the models.</summary>
    const int MeleeWindUpSteps = 6;

    /// <summary>Steps from the start of a ranged attack until the projectile leaves.</summary>
    const int ShotWindUpSteps = 5;

    /// <summary>The smallest number of steps until an attack hits or its projectile leaves.</summary>
    const int MinWindUpSteps = 3;

    /// <summary>Steps from the hit to the end of the attack's animation.</summary>
    const int FollowThroughSteps = 3;

    const int DashSteps = 2;
    const int StepsToTurnBack = 10;
    const int MaxAttackStreak = 10;

    /// <summary>In cells per step.</summary>
    internal const float ShotSpeed = 2;

    readonly BattleTables _tables;
    readonly BattleGrid _grid;
    readonly Random _random;
    readonly FightOutcome _outcome;
    readonly List<BattleUnit> _candidates = [];
    readonly List<(BattleUnit Spell, string Id)> _spells = [];
    readonly bool _isBetweenPlayers;

    /// <param name="round">Becomes part of the attacks' ids, so that they differ from those of other rounds.</param>
    /// <param name="modification">A special rule for this round, or null.</param>
    /// <param name="isBetweenPlayers">
    /// If true, healing gets weaker over time, because two squads with healers would otherwise fight until the time is
    /// up.
    /// </param>
    public Fight(
        BattleTables tables,
        BattleGrid grid,
        Random random,
        int round = 0,
        BattleModification? modification = null,
        bool isBetweenPlayers = false
    )
    {
        _isBetweenPlayers = isBetweenPlayers;
        _tables = tables;
        _grid = grid;
        _random = random;
        _outcome = new(grid);
        EffectResolver = new(tables, grid, random, _outcome, idPrefix: $"c{round}-");
        if (modification != null)
            EffectResolver.ApplyRoundModification(modification);

        foreach (var unit in grid.Units)
        {
            unit.DamageDealt = 0;
            unit.DamageTaken = 0;
        }
        foreach (var unit in grid.Units)
        {
            if (!unit.HasFought)
                EffectResolver.TriggerEffects(unit, EffectTrigger.Start, unit);
            unit.HasFought = true;
        }

        // A side can be defeated already, because a tester may have removed all its units before the fight.
        _outcome.CheckDefeat(BattleTeamEnum.TEAM_ONE);
        _outcome.CheckDefeat(BattleTeamEnum.TEAM_TWO);
    }

    public int ElapsedSteps { get; private set; }

    /// <summary>Seconds until the round ends by timeout.</summary>
    public int SecondsLeft => _tables.RoundSeconds - ElapsedSteps / StepsPerSecond;

    /// <summary>NONE until the round is decided. After that, no unit loses health.</summary>
    public BattleTeamEnum Winner => _outcome.Winner;

    /// <summary>Whether the round is decided and all moves, attacks and projectiles are finished.</summary>
    public bool IsOver =>
        Winner != BattleTeamEnum.NONE && Projectiles.Count == 0 && _grid.Units.TrueForAll(unit => unit.BusySteps == 0);

    internal EffectResolver EffectResolver { get; }
    internal List<Attack> Projectiles { get; } = [];

    /// <summary>Casts a spell, which takes effect in the next step.</summary>
    /// <param name="spell">A unit on the target cell that stands for the spell and has its effects.</param>
    /// <returns>The id of all hits by the spell.</returns>
    public string CastSpell(BattleUnit spell)
    {
        string id = EffectResolver.CreateId();
        _spells.Add((spell, id));
        return id;
    }

    /// <summary>Simulates a tenth of a second.</summary>
    public void Step()
    {
        EffectResolver.HitEvents.Clear();
        foreach (var (spell, id) in _spells)
            EffectResolver.ResolveSpell(spell, id);
        _spells.Clear();

        ElapsedSteps++;
        if (_isBetweenPlayers)
            ReduceHealing();
        bool isTimeUp = ElapsedSteps == _tables.RoundSeconds * StepsPerSecond;
        if (isTimeUp && Winner == BattleTeamEnum.NONE)
            _outcome.SetWinner(IsTeamOneAhead() ? BattleTeamEnum.TEAM_ONE : BattleTeamEnum.TEAM_TWO);

        // Also once there is a winner, because the units still finish their moves and attacks.
        MoveProjectiles();
        foreach (var unit in GetActingOrder())
            UpdateUnit(unit);
    }

    /// <summary>The target that a unit would attack now, and the cell from which it would do so.</summary>
    public (BattleUnit? Target, GridPosition Goal) PredictTarget(BattleUnit unit) =>
        _grid.FindPathToTarget(unit, GetTargetCandidates(unit));

    /// <summary>
    /// Must be called when a unit was removed from the grid. Cancels its actions, its projectiles, and projectiles that
    /// fly at it.
    /// </summary>
    public void RemoveUnit(BattleUnit unit)
    {
        unit.EndActions();
        Projectiles.RemoveAll(projectile => projectile.Owner == unit || projectile.Target == unit);
        _outcome.CheckDefeat(unit.Team);
    }

    /// <summary>
    /// Gives the winners some health back for the next round. A battle between players has only one round.
    /// </summary>
    public void HealWinners()
    {
        foreach (var unit in _grid.Units.Where(unit => unit.Team == Winner))
            EffectResolver.ApplyHealing(unit, unit, unit.Fighter.Health * _tables.Breather);
    }

    /// <summary>Healing is complete until <c>HealingTires</c>, and has no effect from <c>HealingEnds</c> on.</summary>
    void ReduceHealing()
    {
        float left = _tables.HealingEnds - (float)ElapsedSteps / StepsPerSecond;
        EffectResolver.HealingFactor = Math.Clamp(left / (_tables.HealingEnds - _tables.HealingTires), 0, 1);
    }

    /// <summary>
    /// Whether team one has more of its health left. A clan boss cannot die, so it is enough to have wounded him once.
    /// </summary>
    bool IsTeamOneAhead() =>
        _grid.Units.Find(unit => unit.Fighter.HasManySkins) is { } clanBoss
            ? clanBoss.BurstSkinCount > 0
            : GetAverageHealthRatio(BattleTeamEnum.TEAM_ONE) > GetAverageHealthRatio(BattleTeamEnum.TEAM_TWO);

    float GetAverageHealthRatio(BattleTeamEnum team) =>
        _grid.Units.Where(unit => unit.Team == team).Average(unit => unit.HealthRatio);

    /// <summary>
    /// The units in the order in which they act. Acting first is an advantage, so a random side comes first. Between
    /// players, the units of each side always keep their order, so that two equal squads are equally strong.
    /// </summary>
    List<BattleUnit> GetActingOrder()
    {
        bool isBackwards = _random.Next(2) == 0;
        var all = _grid.Units;
        if (_isBetweenPlayers)
        {
            var lastTeam = isBackwards ? BattleTeamEnum.TEAM_ONE : BattleTeamEnum.TEAM_TWO;
            return [.. all.OrderBy(unit => unit.Team == lastTeam)];
        }
        return isBackwards ? [.. all.AsEnumerable().Reverse()] : all;
    }

    void UpdateUnit(BattleUnit unit)
    {
        if (!unit.IsAlive)
        {
            unit.FallStepsLeft--;
            if (unit.FallStepsLeft == 0)
                _grid.FreeCells(unit);
            return;
        }
        // Checks twice whether the unit is alive: its own auras can kill it, and so can the target of its attack.
        EffectResolver.UpdateAuras(unit);
        if (unit.IsAlive && unit.Attack != null)
            ContinueAttack(unit, unit.Attack);
        if (!unit.IsAlive)
            return;

        unit.AttackCooldown = Math.Max(unit.AttackCooldown - 1, -1); // StartAttack explains the -1
        unit.SkillCooldown = Math.Max(unit.SkillCooldown - 1, 0);
        AddEnergy(unit, _tables.EnergyPerSecond / StepsPerSecond);
        unit.BusySteps = Math.Max(unit.BusySteps - 1, 0);
        if (unit.BusySteps > 0)
            return;

        _grid.FinishMove(unit);
        unit.State = UnitState.idle;
        if (Winner != BattleTeamEnum.NONE || unit.HasAura(EffectKind.Stun))
            return;

        if (unit.SkillReadiness >= 1 && EffectResolver.IsSkillUseful(unit))
        {
            unit.Energy = 0;
            unit.SkillCooldown = unit.Fighter.SkillRest;
            unit.IsSkillCharged = true;

            bool hasOwnAnimation = unit.Fighter.Effects.Exists(effect => effect.When == EffectTrigger.Skill);
            if (hasOwnAnimation)
            {
                StartSkillAnimation(unit);
                return;
            }
            // A skill without an animation takes effect with the next attack.
        }
        AttackOrMove(unit);
    }

    void StartSkillAnimation(BattleUnit unit)
    {
        EffectResolver.StartSkillMovement(unit);
        unit.Attack = new(EffectResolver.CreateId(), unit, GetSkillTarget(unit), MeleeWindUpSteps)
        {
            IsSkill = true,
            IsSkillAnimation = true,
        };
        unit.State = UnitState.attack;
        unit.BusySteps = MeleeWindUpSteps + FollowThroughSteps;
        unit.PreviousCell = null;
    }

    /// <summary>The target at which a unit aims its skill; the unit itself if it has no living target.</summary>
    static BattleUnit GetSkillTarget(BattleUnit unit)
    {
        if (unit.ForcedTarget is { IsAlive: true })
            return unit.ForcedTarget;
        return unit.Target is { IsAlive: true } ? unit.Target : unit;
    }

    void AttackOrMove(BattleUnit unit)
    {
        var (target, goal) = PredictTarget(unit);
        if (target == null)
            return;
        if (target != unit.Target)
        {
            unit.Target = target;
            unit.AttackStreak = 0;
        }
        if (goal == unit.Cell)
        {
            // If the target is moving, a melee unit waits until the target will have arrived when the attack hits.
            bool isThere =
                unit.Fighter.IsShooter || target.State != UnitState.walk || target.BusySteps <= MinWindUpSteps;
            if (unit.AttackCooldown <= 0 && isThere)
                StartAttack(unit, target);
        }
        else
            MoveTowards(unit, goal);
    }

    void MoveTowards(BattleUnit unit, GridPosition goal)
    {
        var next = GetNextCell(unit, goal);
        if (unit.IsImmobile || !_grid.CanMove(unit.Cell, next))
        {
            // The unit cannot get to this target, so it may choose the nearest one again.
            unit.ForcedTarget = null;
            return;
        }
        // The best path changes all the time, because other units block it. Without this delay, the unit would walk to
        // and fro.
        if (next == unit.PreviousCell && unit.StepsUntilTurnBack > 0)
            unit.StepsUntilTurnBack--;
        else
            StartWalking(unit, next);
    }

    List<BattleUnit> GetTargetCandidates(BattleUnit unit)
    {
        _candidates.Clear();
        var only = FindTaunter(unit) ?? FindAllyToHeal(unit) ?? unit.ForcedTarget;
        if (only is { IsAlive: true })
        {
            _candidates.Add(only);
            return _candidates;
        }
        foreach (var other in _grid.Units)
            if (other.IsAlive && other.Team != unit.Team && !other.HasAura(EffectKind.Hide))
                _candidates.Add(other);
        return _candidates;
    }

    static BattleUnit? FindTaunter(BattleUnit unit) =>
        unit.FindAura(EffectKind.Draw)?.Source is { IsAlive: true } source ? source : null;

    /// <summary>
    /// The weakest unit on the healer's side if it needs healing, or null. If only healers are left, they fight instead
    /// of healing each other for ever.
    /// </summary>
    BattleUnit? FindAllyToHeal(BattleUnit healer)
    {
        if (!healer.Fighter.Style.Heals || healer.Fighter.Healing * EffectResolver.HealingFactor <= 0)
            return null;
        var weakest = healer;
        var hasCompany = false;
        foreach (var other in _grid.Units)
        {
            if (!other.IsAlive || other.Team != healer.Team)
                continue;
            hasCompany |= !other.Fighter.Style.Heals;
            if (other.HealthRatio < weakest.HealthRatio)
                weakest = other;
        }
        return hasCompany && EffectResolver.NeedsHealing(weakest) ? weakest : null;
    }

    /// <summary>The first cell of the path that <see cref="PredictTarget"/> has just found for this unit.</summary>
    GridPosition GetNextCell(BattleUnit unit, GridPosition goal) =>
        _grid.GetReversedPath(goal).Last(cell => cell != unit.Cell);

    void StartWalking(BattleUnit unit, GridPosition nextCell)
    {
        float length = MathF.Sqrt(BattleGrid.SquaredDistance(unit.Cell, nextCell));
        float stepsPerCell = unit.HasAura(EffectKind.Dash)
            ? DashSteps
            : unit.Fighter.StepsPerCell / (1 - unit.GetAuraAmount(EffectKind.Slow));
        unit.BusySteps = Math.Max(DashSteps, (int)MathF.Round(length * stepsPerCell));
        unit.State = UnitState.walk;
        unit.MoveSpeed = length * StepsPerSecond / unit.BusySteps;
        unit.PreviousCell = unit.Cell;
        unit.StepsUntilTurnBack = StepsToTurnBack;
        _grid.StartMove(unit, nextCell);
    }

    void StartAttack(BattleUnit unit, BattleUnit target)
    {
        float attackSpeed =
            1
            + unit.GetAuraAmount(EffectKind.Haste)
            + unit.GetAuraAmount(EffectKind.Frenzy) * Math.Min(unit.AttackStreak, MaxAttackStreak);
        unit.AttackStreak++;
        float steps = Math.Max(
            unit.Fighter.StepsPerBlow / attackSpeed / (1 - unit.GetAuraAmount(EffectKind.Slow)),
            MinWindUpSteps + 1
        );

        // A fast unit first winds up more quickly. If that is not enough, the end of its animation is cut off.
        bool isShot = unit.Fighter.IsShooter && target.Team != unit.Team;
        int windUp = Math.Clamp(
            (int)steps - FollowThroughSteps,
            MinWindUpSteps,
            isShot ? ShotWindUpSteps : MeleeWindUpSteps
        );
        unit.Attack = new(EffectResolver.CreateId(), unit, target, windUp)
        {
            IsSkill = unit.IsSkillCharged && unit.Fighter.StrikesWithSkill && target.Team != unit.Team,
        };
        unit.State = UnitState.attack;
        unit.BusySteps = Math.Min(windUp + FollowThroughSteps, (int)steps);
        unit.PreviousCell = null;

        // If the last cooldown ended within a step, it is a fraction below 0. The next one is shorter by that, so that
        // even a small bonus to the speed has an effect. At -1, the unit has waited for something else.
        float lostFraction = unit.AttackCooldown > -1 ? unit.AttackCooldown : 0;
        unit.AttackCooldown = steps + lostFraction;
    }

    void ContinueAttack(BattleUnit unit, Attack attack)
    {
        attack.StepsLeft--; // at 1 it hits, because the step in which it started counts, too
        if (attack.StepsLeft == 0 || unit.HasAura(EffectKind.Stun))
            unit.Attack = null;
        else if (attack is { IsSkillAnimation: true, StepsLeft: 1 })
            EffectResolver.ApplySkill(attack);
        else if (attack.StepsLeft == 1 && attack.Target.IsAlive)
        {
            AddEnergy(unit, _tables.EnergyPerBlow);
            attack.Position = BattleGrid.ToPoint(unit.Cell);
            if (unit.Fighter.IsShooter && !attack.IsHealing)
                Projectiles.Add(attack);
            else
                EffectResolver.ResolveAttack(attack);
        }
    }

    static void AddEnergy(BattleUnit unit, float energy) =>
        unit.Energy = Math.Min(unit.Energy + energy, unit.Fighter.SkillEnergy);

    void MoveProjectiles()
    {
        foreach (var projectile in Projectiles)
            if (projectile.HasArrived)
                EffectResolver.ResolveAttack(projectile);
        Projectiles.RemoveAll(projectile => projectile.HasArrived);
        foreach (var projectile in Projectiles)
        {
            var distance = BattleGrid.ToPoint(projectile.Target.Cell) - projectile.Position;
            projectile.HasArrived = distance.Length() <= ShotSpeed;
            // Divides the path into equal parts; otherwise the projectile would be slower in the last step.
            projectile.Position += projectile.HasArrived
                ? distance
                : distance / MathF.Ceiling(distance.Length() / ShotSpeed);
        }
    }
}
