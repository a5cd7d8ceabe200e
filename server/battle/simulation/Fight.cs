namespace Korvo.LocalServer;

/// <summary>
/// One round, from the first step until one side has fallen: who walks where and strikes whom.
/// The same field and the same chances always give the same fight. It knows no clock, socket or storage.
/// </summary>
public sealed class Fight
{
    public const int StepsPerSecond = 10;

    /// <summary>Steps until a blow lands, as the figures' moves have them.</summary>
    const int BlowWindUp = 6;

    /// <summary>Steps until a shot leaves.</summary>
    const int ShotWindUp = 5;

    /// <summary>The fewest steps until a blow lands or a shot leaves.</summary>
    const int QuickestWindUp = 3;

    /// <summary>Steps until the arm is back.</summary>
    const int FollowThrough = 3;

    const int DashSteps = 2;
    const int StepsToTurnBack = 10;
    const int LongestStreak = 10;

    /// <summary>In cells a step.</summary>
    internal const float ShotSpeed = 2;

    readonly BattleTables _rules;
    readonly Field _field;
    readonly Random _random;
    readonly List<Combatant> _candidates = [];
    readonly List<(Combatant Spell, string Id)> _spells = [];
    readonly bool _isDuel;

    /// <param name="round">Keeps the ids of blows apart from those of other rounds.</param>
    /// <param name="special">The rules that only this round has.</param>
    /// <param name="isDuel">Healing tires: two squads with healers would else stand until the time is up.</param>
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
        // A tester may have removed all of one side.
        Impacts.NoticeDefeat(BattleTeamEnum.TEAM_ONE);
        Impacts.NoticeDefeat(BattleTeamEnum.TEAM_TWO);
    }

    public int Steps { get; private set; }

    /// <summary>Until the clock decides the round.</summary>
    public int SecondsLeft => _rules.RoundSeconds - Steps / StepsPerSecond;

    /// <summary>NONE until it is decided. From then on nobody is hurt.</summary>
    public BattleTeamEnum Winner => Impacts.Winner;

    /// <summary>Whether the round is decided, and the last step and blow have come to their end.</summary>
    public bool IsOver =>
        Winner != BattleTeamEnum.NONE && Shots.Count == 0 && _field.All.TrueForAll(who => who.Busy == 0);

    internal Impacts Impacts { get; }
    internal List<Blow> Shots { get; } = [];

    /// <summary>Lets a spell land with the next step.</summary>
    /// <param name="spell">Stands on the cell, and has its effects.</param>
    /// <returns>The id of all that it does.</returns>
    public string Cast(Combatant spell)
    {
        string id = Impacts.NewId();
        _spells.Add((spell, id));
        return id;
    }

    /// <summary>Lets a tenth of a second pass.</summary>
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

    /// <summary>Whom somebody goes for as things stand, and to which cell.</summary>
    public (Combatant? Target, GridPosition Goal) Foresee(Combatant who) => _field.Approach(who, CandidatesOf(who));

    /// <summary>Drops what somebody who has left the field had begun: his auras, his shots, and those at him.</summary>
    public void Forget(Combatant who)
    {
        who.CalmDown();
        Shots.RemoveAll(shot => shot.Owner == who || shot.Target == who);
        Impacts.NoticeDefeat(who.Team);
    }

    /// <summary>The winners get some health back for the next round.</summary>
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
    /// Who acts first has the better of a close fight, so chance says from which end it goes. Between players it only says
    /// which side begins: backwards each would act in another order, and of two equal squads one would be the better.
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
        // His auras may fell him, and so may those who answer his blow.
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

    /// <returns>Whether it takes a gesture. Otherwise it comes with the next blow.</returns>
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
            // A blade waits for one who is still on his way.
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
            // With the way barred, whoever is nearest will do.
            who.Prey = null;
            return;
        }
        // Ways close and open as others walk. Who turned on his heel each time would pace to and fro.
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

    /// <summary>A healer who is left alone fights instead of keeping himself alive for ever.</summary>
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
        // What is left of a step counts towards the next blow, so that every point of speed tells.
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
            // In even steps, or it would brake before its target.
            shot.Position += shot.HasArrived ? way : way / MathF.Ceiling(way.Length() / ShotSpeed);
        }
    }
}
