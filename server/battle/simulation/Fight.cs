namespace Korvo.LocalServer;

/// <summary>
/// The fight of one round: the units move and attack until one side is dead or the time is up. The same grid and the
/// same random numbers always produce the same fight. It uses no clock, socket or storage.
/// </summary>
public sealed class Fight
{
    public const int StepsPerSecond = 10;

    /// <summary>Steps from the start of an attack until it hits, which is when the models' animations hit.</summary>
    const int BlowWindUp = 6;

    /// <summary>Steps from the start of a ranged attack until the projectile leaves.</summary>
    const int ShotWindUp = 5;

    /// <summary>The smallest number of steps until an attack hits or its projectile leaves.</summary>
    const int QuickestWindUp = 3;

    /// <summary>Steps from the hit to the end of the attack's animation.</summary>
    const int FollowThrough = 3;

    const int DashSteps = 2;
    const int StepsToTurnBack = 10;
    const int LongestStreak = 10;

    /// <summary>In cells per step.</summary>
    internal const float ShotSpeed = 2;

    readonly BattleTables _rules;
    readonly Field _field;
    readonly Random _random;
    readonly List<Combatant> _candidates = [];
    readonly List<(Combatant Spell, string Id)> _spells = [];
    readonly bool _isDuel;

    /// <param name="round">Becomes part of the attacks' ids, so that they differ from those of other rounds.</param>
    /// <param name="special">A special rule for this round, or null.</param>
    /// <param name="isDuel">
    /// Whether two players fight each other. Then healing gets weaker over time, because two squads with healers would
    /// otherwise fight until the time is up.
    /// </param>
    public Fight(
        BattleTables rules,
        Field field,
        Random random,
        int round = 0,
        BattleModification? special = null,
        bool isDuel = false
    )
    {
        _isDuel = isDuel;
        _rules = rules;
        _field = field;
        _random = random;
        Impacts = new(rules, field, random, $"c{round}-");
        if (special != null)
            Impacts.Begin(special);
        foreach (var who in field.All)
        {
            if (!who.HasFought)
                Impacts.Trigger(who, Occasion.Start, who);
            who.HasFought = true;
            who.Dealt = 0;
            who.Taken = 0;
        }
        // Before the fight, a tester may have removed all units of a side.
        Impacts.NoticeDefeat(BattleTeamEnum.TEAM_ONE);
        Impacts.NoticeDefeat(BattleTeamEnum.TEAM_TWO);
    }

    public int Steps { get; private set; }

    /// <summary>Seconds until the round ends by timeout.</summary>
    public int SecondsLeft => _rules.RoundSeconds - Steps / StepsPerSecond;

    /// <summary>NONE until the round is decided. After that, no unit loses health.</summary>
    public BattleTeamEnum Winner => Impacts.Winner;

    /// <summary>Whether the round is decided and all moves, attacks and projectiles are finished.</summary>
    public bool IsOver =>
        Winner != BattleTeamEnum.NONE && Shots.Count == 0 && _field.All.TrueForAll(who => who.Busy == 0);

    internal Impacts Impacts { get; }
    internal List<Blow> Shots { get; } = [];

    /// <summary>Casts a spell, which takes effect in the next step.</summary>
    /// <param name="spell">A unit on the target cell that stands for the spell and has its effects.</param>
    /// <returns>The id of all hits by the spell.</returns>
    public string Cast(Combatant spell)
    {
        string id = Impacts.NewId();
        _spells.Add((spell, id));
        return id;
    }

    /// <summary>Simulates a tenth of a second.</summary>
    public void Step()
    {
        Impacts.Fires.Clear();
        foreach (var (spell, id) in _spells)
            Impacts.Land(spell, id);
        _spells.Clear();
        Steps++;
        if (_isDuel)
            Tire();
        if (Steps == _rules.RoundSeconds * StepsPerSecond)
            Impacts.Decide(HasTeamOneDoneMore());
        FlyShots();
        foreach (var who in InTurn())
            Act(who);
    }

    /// <summary>The target that a unit would attack now, and the cell from which it would do so.</summary>
    public (Combatant? Target, GridPosition Goal) Foresee(Combatant who) => _field.Approach(who, CandidatesOf(who));

    /// <summary>Cleans up after a removed unit: its auras, its projectiles, and those that fly at it.</summary>
    public void Forget(Combatant who)
    {
        who.CalmDown();
        Shots.RemoveAll(shot => shot.Owner == who || shot.Target == who);
        Impacts.NoticeDefeat(who.Team);
    }

    /// <summary>Gives the winners some health back for the next round.</summary>
    public void Breathe()
    {
        foreach (var who in _field.All.Where(who => who.Team == Winner))
            Impacts.Relieve(who, who, who.Fighter.Health * _rules.Breather);
    }

    void Tire()
    {
        float left = _rules.HealingEnds - (float)Steps / StepsPerSecond;
        Impacts.Healing = Math.Clamp(left / (_rules.HealingEnds - _rules.HealingTires), 0, 1);
    }

    bool HasTeamOneDoneMore() =>
        _field.All.Find(who => who.Fighter.HasManySkins) is { } beast
            ? beast.BurstSkins > 0
            : VigourOf(BattleTeamEnum.TEAM_ONE) > VigourOf(BattleTeamEnum.TEAM_TWO);

    float VigourOf(BattleTeamEnum team) => _field.All.Where(who => who.Team == team).Average(who => who.Vigour);

    /// <summary>
    /// The units in the order in which they act. Acting first is an advantage, so the order is reversed at random.
    /// Between players, only the order of the sides is random. The order within a side is fixed, because otherwise one
    /// of two equal squads would be stronger.
    /// </summary>
    List<Combatant> InTurn()
    {
        bool isBackwards = _random.Next(2) == 0;
        var all = _field.All;
        if (_isDuel)
            return [.. all.OrderBy(who => who.Team == BattleTeamEnum.TEAM_ONE == isBackwards)];
        return isBackwards ? [.. all.AsEnumerable().Reverse()] : all;
    }

    void Act(Combatant who)
    {
        if (!who.IsAlive)
        {
            who.Falling--;
            if (who.Falling == 0)
                _field.Vacate(who);
            return;
        }
        // The unit can die by its own auras, or because the target of its attack strikes back.
        Impacts.Endure(who);
        if (who.IsAlive && who.Blow != null)
            Swing(who, who.Blow);
        if (!who.IsAlive)
            return;

        who.Reloading = Math.Max(who.Reloading - 1, -1);
        who.Resting = Math.Max(who.Resting - 1, 0);
        Charge(who, _rules.EnergyPerSecond / StepsPerSecond);
        who.Busy = Math.Max(who.Busy - 1, 0);
        if (who.Busy > 0)
            return;

        _field.Arrive(who);
        who.State = UnitState.idle;
        if (Winner != BattleTeamEnum.NONE || who.Has(Deed.Stun))
            return;
        if (who.Readiness >= 1 && !Impacts.WouldWaste(who) && UseSkill(who))
            return;
        Advance(who);
    }

    /// <returns>Whether the skill has its own animation. Otherwise it takes effect with the next attack.</returns>
    bool UseSkill(Combatant who)
    {
        who.Energy = 0;
        who.Resting = who.Fighter.SkillRest;
        who.IsCharged = true;
        if (!who.Fighter.Effects.Exists(effect => effect.When == Occasion.Skill))
            return false;
        Impacts.SetOut(who);
        who.Blow = new(Impacts.NewId(), who, AimOfSkill(who), BlowWindUp) { IsSkill = true, IsGesture = true };
        who.State = UnitState.attack;
        who.Busy = BlowWindUp + FollowThrough;
        who.Before = null;
        return true;
    }

    static Combatant AimOfSkill(Combatant who)
    {
        if (who.Prey is { IsAlive: true })
            return who.Prey;
        return who.Target is { IsAlive: true } ? who.Target : who;
    }

    void Advance(Combatant who)
    {
        var (target, goal) = Foresee(who);
        if (target == null)
            return;
        if (target != who.Target)
        {
            who.Target = target;
            who.Streak = 0;
        }
        if (goal == who.Cell)
        {
            // A melee unit waits until its target has almost arrived on its cell.
            bool isThere = who.Fighter.IsShooter || target.State != UnitState.walk || target.Busy <= QuickestWindUp;
            if (who.Reloading <= 0 && isThere)
                RaiseArm(who, target);
        }
        else
            GoTowards(who, goal);
    }

    void GoTowards(Combatant who, GridPosition goal)
    {
        var next = FirstStep(who, goal);
        if (who.IsHeld || !_field.CanStep(who.Cell, next))
        {
            // The unit cannot get to this target, so it may choose the nearest one again.
            who.Prey = null;
            return;
        }
        // The best path changes all the time, because other units block it. Without this delay, the unit would walk to
        // and fro.
        if (next == who.Before && who.Hesitation > 0)
            who.Hesitation--;
        else
            Walk(who, next);
    }

    List<Combatant> CandidatesOf(Combatant who)
    {
        _candidates.Clear();
        var only = Drawer(who) ?? Patient(who) ?? who.Prey;
        if (only is { IsAlive: true })
        {
            _candidates.Add(only);
            return _candidates;
        }
        foreach (var other in _field.All)
            if (other.IsAlive && other.Team != who.Team && !other.Has(Deed.Hide))
                _candidates.Add(other);
        return _candidates;
    }

    static Combatant? Drawer(Combatant who) =>
        who.AuraOf(Deed.Draw)?.Source is { IsAlive: true } source ? source : null;

    /// <summary>
    /// The weakest unit on the healer's side if it needs healing, or null. If only healers are left, they fight instead
    /// of healing each other for ever.
    /// </summary>
    Combatant? Patient(Combatant healer)
    {
        if (!healer.Fighter.Style.Heals || healer.Fighter.Healing * Impacts.Healing <= 0)
            return null;
        var worst = healer;
        var hasCompany = false;
        foreach (var other in _field.All)
        {
            if (!other.IsAlive || other.Team != healer.Team)
                continue;
            hasCompany |= !other.Fighter.Style.Heals;
            if (other.Vigour < worst.Vigour)
                worst = other;
        }
        return hasCompany && Impacts.NeedsHealing(worst) ? worst : null;
    }

    GridPosition FirstStep(Combatant who, GridPosition goal) => _field.WayBack(goal).Last(cell => cell != who.Cell);

    void Walk(Combatant who, GridPosition to)
    {
        float length = MathF.Sqrt(Field.SquaredDistance(who.Cell, to));
        float stepsPerCell = who.Has(Deed.Dash) ? DashSteps : who.Fighter.StepsPerCell / (1 - who.AmountOf(Deed.Slow));
        who.Busy = Math.Max(DashSteps, (int)MathF.Round(length * stepsPerCell));
        who.State = UnitState.walk;
        who.Pace = length * StepsPerSecond / who.Busy;
        who.Before = who.Cell;
        who.Hesitation = StepsToTurnBack;
        _field.Depart(who, to);
    }

    void RaiseArm(Combatant who, Combatant target)
    {
        float haste = 1 + who.AmountOf(Deed.Haste) + who.AmountOf(Deed.Frenzy) * Math.Min(who.Streak, LongestStreak);
        who.Streak++;
        float steps = Math.Max(who.Fighter.StepsPerBlow / haste / (1 - who.AmountOf(Deed.Slow)), QuickestWindUp + 1);
        bool isShot = who.Fighter.IsShooter && target.Team != who.Team;
        int windUp = Math.Clamp((int)steps - FollowThrough, QuickestWindUp, isShot ? ShotWindUp : BlowWindUp);
        who.Blow = new(Impacts.NewId(), who, target, windUp)
        {
            IsSkill = who.IsCharged && who.Fighter.StrikesWithSkill && target.Team != who.Team,
        };
        who.State = UnitState.attack;
        who.Busy = Math.Min(windUp + FollowThrough, (int)steps);
        who.Before = null;
        // The remaining fraction of a step is added to the next cooldown, so that even a small bonus to the speed has
        // an effect.
        who.Reloading = steps + (who.Reloading > -1 ? who.Reloading : 0);
    }

    void Swing(Combatant who, Blow blow)
    {
        blow.StepsLeft--;
        if (blow.StepsLeft == 0 || who.Has(Deed.Stun))
            who.Blow = null;
        else if (blow is { IsGesture: true, StepsLeft: 1 })
            Impacts.Perform(blow);
        else if (blow.StepsLeft == 1 && blow.Target.IsAlive)
        {
            Charge(who, _rules.EnergyPerBlow);
            blow.Position = Field.PointOf(who.Cell);
            if (who.Fighter.IsShooter && !blow.IsHealing)
                Shots.Add(blow);
            else
                Impacts.Land(blow);
        }
    }

    static void Charge(Combatant who, float energy) =>
        who.Energy = Math.Min(who.Energy + energy, who.Fighter.SkillEnergy);

    void FlyShots()
    {
        foreach (var shot in Shots)
            if (shot.HasArrived)
                Impacts.Land(shot);
        Shots.RemoveAll(shot => shot.HasArrived);
        foreach (var shot in Shots)
        {
            var way = Field.PointOf(shot.Target.Cell) - shot.Position;
            shot.HasArrived = way.Length() <= ShotSpeed;
            // Divides the path into equal parts; otherwise the projectile would be slower in the last step.
            shot.Position += shot.HasArrived ? way : way / MathF.Ceiling(way.Length() / ShotSpeed);
        }
    }
}
