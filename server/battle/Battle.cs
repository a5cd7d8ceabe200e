namespace Korvo.LocalServer;

using System.Diagnostics.CodeAnalysis;

/// <summary>
/// One battle through all its phases: placing, fight and end of each round. It moves on only by <see cref="Step"/> and
/// by commands, so the same plan and commands always give the same battle. A command that is refused changes nothing.
/// </summary>
public sealed partial class Battle
{
    public const int TopSpeed = 3;

    /// <summary>Steps after a round until the survivors catch their breath.</summary>
    const int BreathAfter = 3;

    /// <summary>Steps after a round until the fallen have come to rest.</summary>
    const int Aftermath = 10;

    readonly BattleTables _rules;
    readonly Random _random;
    readonly Dictionary<Combatant, GridPosition> _starts = [];
    int _stepsInPhase;

    public Battle(BattlePlan plan, BattleTables rules)
    {
        Plan = plan;
        _rules = rules;
        _random = new(plan.Seed);
        Sides = [.. plan.Parties.Select((party, index) => new Side(party, BattleTeamEnum.TEAM_ONE + index))];
        LayOut();
    }

    public BattlePlan Plan { get; }
    public List<Side> Sides { get; }
    public Field Field { get; private set; }
    public Chatter Chatter { get; } = new();

    /// <summary>What the players have done so far. With the plan it is enough to fight the same battle again.</summary>
    internal List<BattleCommand> Commands { get; } = [];

    /// <summary>The fight of this round; null while the heroes are placed.</summary>
    public Fight? Fight { get; private set; }

    /// <summary>The phase in which the last step has left the battle.</summary>
    public BattleStatus Status { get; private set; } = BattleStatus.WaitingForOpponent;
    public int StepId { get; private set; }
    public int Round { get; private set; }
    public int Speed { get; private set; } = 1;

    /// <summary>NONE until it is decided, which is a few steps before the end.</summary>
    public BattleTeamEnum Winner { get; private set; }

    /// <summary>How many skins of a clan's boss were burst.</summary>
    public int Wounds => Field.All.Sum(who => who.BurstSkins);

    /// <summary>A clan's boss cannot be felled, so whoever has wounded him has won.</summary>
    public bool IsWonBy(Side side) => Winner == side.Team || Wounds > 0;

    public bool IsBetweenPlayers => Sides.Count > 1;

    /// <summary>How long the fight has lasted; before it, how long two players have been placing.</summary>
    public float Seconds
    {
        get
        {
            int placing = IsBetweenPlayers ? _stepsInPhase : 0;
            float steps = Fight?.Steps ?? placing;
            return steps / Fight.StepsPerSecond;
        }
    }

    /// <summary>
    /// What the clients' clocks show: the time of the fight, or what is left to two players for placing.
    /// </summary>
    public float ShownSeconds =>
        Fight == null && IsBetweenPlayers ? Math.Max(_rules.PlacingSeconds - Seconds, 0) : Seconds;
    public BattleTables Rules => _rules;

    /// <summary>What each has done in the rounds that are over.</summary>
    internal List<(int Round, Combatant Who, int Dealt, int Taken, int Health)> Records { get; } = [];

    /// <summary>What the spells of each side have done in the rounds that are over.</summary>
    internal List<(int Round, Side Side, string Spell, int Dealt, int Targets, int Casts)> SpellRecords { get; } = [];

    /// <summary>Goes on to the next snapshot.</summary>
    public void Step()
    {
        StepId++;
        _stepsInPhase++;
        _stepsAsked = Math.Max(_stepsAsked - 1, 0);
        Fight?.Impacts.Fires.Clear();
        switch (Status)
        {
            // A fight runs from UpdateStart to UpdateEnd.
            case BattleStatus.UpdateEnd when _stepsInPhase < Aftermath:
                if (_stepsInPhase == BreathAfter && Winner == BattleTeamEnum.NONE)
                    Fight!.Breathe();
                break;
            case var _ when Winner != BattleTeamEnum.NONE:
                // Whoever gives up leaves all others in the midst of the fight.
                Field.All.ForEach(who => who.CalmDown());
                Enter(BattleStatus.End);
                break;
            case BattleStatus.WaitingForOpponent:
                if (IsBetweenPlayers && Seconds >= _rules.PlacingSeconds)
                    Sides.FindAll(side => !side.IsReady).ForEach(MakeReady);
                if (Sides.TrueForAll(side => side.IsReady))
                    BeginFight();
                break;
            // The client takes the first snapshot of a fight as a fresh start, so nobody moves in it.
            case BattleStatus.UpdateStart:
                Enter(BattleStatus.Update);
                break;
            case BattleStatus.Update when Fight!.IsOver:
                EndFight(Fight);
                break;
            case BattleStatus.Update:
                foreach (var card in Sides.SelectMany(side => side.Spells))
                    card.Resting = Math.Max(card.Resting - 1, 0);
                Fight.Step();
                break;
            case BattleStatus.UpdateEnd:
                NextRound();
                break;
        }
    }

    /// <summary>Goes on to the last snapshot, with nobody to lead either side.</summary>
    public Battle PlayOut(Action<Battle>? watch = null)
    {
        while (Status != BattleStatus.End)
        {
            if (Fight == null)
                Sides.ForEach(Hurry);
            Step();
            watch?.Invoke(this);
        }
        return this;
    }

    /// <summary>
    /// Places a hero. One more than the limit may stand there for a moment: the one who is dragged onto another's
    /// place.
    /// </summary>
    public void Add(Side side, string uid, GridPosition cell)
    {
        var hero = HeroToPlace(side, uid);
        Require(Field.All.Contains(hero) || Placed(side).Count() <= side.Party.Limit, "error_battle_too_many");
        Put(side, hero, cell);
        Note(side, BattleAct.Add, uid, cell);
    }

    public Combatant Move(Side side, string uid, GridPosition cell)
    {
        var hero = PlacedHero(side, uid);
        Put(side, hero, cell);
        Note(side, BattleAct.Move, uid, cell);
        return hero;
    }

    public void Remove(Side side, string uid)
    {
        Field.Remove(HeroToPlace(side, uid));
        Aim();
        Note(side, BattleAct.Remove, uid);
    }

    public void Swap(Side side, string uid, string otherUid)
    {
        var one = PlacedHero(side, uid);
        var other = PlacedHero(side, otherUid);
        var here = one.Cell;
        var there = other.Cell;
        Field.Remove(one);
        Field.Put(other, here);
        Field.Put(one, there);
        Aim();
        Note(side, BattleAct.Swap, uid, other: otherUid);
    }

    public void Ready(Side side)
    {
        RequirePlacing(side);
        Require(Placed(side).Any(), "error_battle_no_heroes");
        Require(Placed(side).Count() <= side.Party.Limit, "error_battle_too_many");
        side.IsReady = true;
        Note(side, BattleAct.Ready);
    }

    /// <summary>Nobody can heal any more, and the spell does nothing else.</summary>
    public bool IsUseless(SpellCard card) => Fight?.Impacts.Healing == 0 && card.Spell.OnlyHeals;

    /// <summary>The spell lands with the next step.</summary>
    /// <param name="hero">
    /// One of the player's own fighters, under whom it is to land in place of the cell; or null.
    /// </param>
    /// <returns>By this id the snapshots tell what the spell does.</returns>
    public string Cast(Side side, string spellId, int slot, GridPosition cell, string? hero = null)
    {
        Require(
            Status == BattleStatus.Update && Winner == BattleTeamEnum.NONE && Fight?.Winner == BattleTeamEnum.NONE,
            "error_battle_phase"
        );
        var card =
            side.Spells.Find(card => card.Spell.Slot == slot && card.Spell.Id == spellId)
            ?? throw new Refusal("error_no_such_spell");
        Require(side.LeftOf(card) > 0 && !IsUseless(card), "error_spell_used_up");
        Require(card.Resting == 0, "error_spell_resting");
        if (!string.IsNullOrEmpty(hero))
            cell =
                Placed(side).FirstOrDefault(who => who.Id == hero && who.IsAlive)?.Cell
                ?? throw new Refusal(ServerError.ERROR_UNIT_NOT_FIND);
        Require(cell is { X: >= 0 and < ArenaMap.Width, Y: >= 0 and < ArenaMap.Height }, "error_battle_cell");

        card.Resting = card.Spell.Rest;
        side.Cast[spellId] = side.Cast.GetValueOrDefault(spellId) + 1;
        var spell = new Combatant(card.Spell.Force, side.Team)
        {
            Cell = cell,
            Circle = card.Spell.Radius * card.Spell.Radius,
        };
        card.Casts.Add(spell);
        Note(side, BattleAct.Cast, spellId, cell, number: slot);
        return Fight.Cast(spell);
    }

    public void SetSpeed(int speed)
    {
        Require(speed is >= 0 and <= TopSpeed && (speed == 1 || !IsBetweenPlayers), Refusal.BadRequest);
        Speed = speed;
    }

    /// <summary>Changes nothing in a battle that is decided.</summary>
    public void GiveUp(Side side)
    {
        if (Winner != BattleTeamEnum.NONE)
            return;
        Winner = side.Team == BattleTeamEnum.TEAM_ONE ? BattleTeamEnum.TEAM_TWO : BattleTeamEnum.TEAM_ONE;
        Note(side, BattleAct.GiveUp);
    }

    /// <summary>For testers. Changes nothing in a battle that is decided.</summary>
    public void Win(Side side)
    {
        if (Winner != BattleTeamEnum.NONE)
            return;
        Winner = side.Team;
        Note(side, BattleAct.Win);
    }

    /// <summary>Shows the other side a face.</summary>
    /// <param name="after">In so many steps.</param>
    public void ShowFace(Side side, string face, int after = 1)
    {
        Chatter.Show(side, face, StepId + after);
        Note(side, BattleAct.ShowFace, face, number: after);
    }

    /// <summary>A client that comes back knows of no hero whom it has placed, so they are in his hand again.</summary>
    public void TakeBack(Side side)
    {
        if (Fight != null)
            return;
        side.IsReady = false;
        side.Heroes.ForEach(Field.Remove);
        Aim();
        Note(side, BattleAct.TakeBack);
    }

    /// <summary>Whom a fighter would go for as things stand, and to which cell.</summary>
    public (Combatant? Target, GridPosition Goal) Foresee(Combatant who) =>
        Fight?.Foresee(who) ?? Field.Approach(who, Field.All.FindAll(other => other.Team != who.Team));

    /// <summary>Makes ready a side whose time is up: its strongest heroes take the places that are left.</summary>
    public void Hurry(Side side)
    {
        MakeReady(side);
        Note(side, BattleAct.Hurry);
    }

    void Note(
        Side side,
        BattleAct act,
        string what = "",
        GridPosition cell = default,
        string other = "",
        int number = 0
    ) => Commands.Add(new(StepId, Sides.IndexOf(side), act, what, other, cell, number));

    void MakeReady(Side side)
    {
        var fighters = LineUp(side);
        Placed(side).Except(fighters).ToList().ForEach(Field.Remove);
        Field.DrawUp(fighters.Except(Field.All));
        side.IsReady = true;
    }

    /// <summary>Who fights if a side places nobody else: its strongest heroes take the places that are left.</summary>
    public List<Combatant> LineUp(Side side)
    {
        var others = side.Heroes.Except(Field.All).Where(hero => hero.IsAlive);
        return [.. Placed(side).Concat(others.OrderByDescending(hero => hero.Fighter.Power)).Take(side.Party.Limit)];
    }

    IEnumerable<Combatant> Placed(Side side) => Field.All.Where(who => who.Team == side.Team);

    void RequirePlacing(Side side) =>
        Require(Fight == null && !side.IsReady && Winner == BattleTeamEnum.NONE, "error_battle_phase");

    Combatant HeroToPlace(Side side, string uid)
    {
        RequirePlacing(side);
        return side.Heroes.Find(hero => hero.Id == uid) ?? throw new Refusal(ServerError.ERROR_UNIT_NOT_FIND);
    }

    Combatant PlacedHero(Side side, string uid)
    {
        var hero = HeroToPlace(side, uid);
        Require(Field.All.Contains(hero), ServerError.ERROR_UNIT_NOT_FIND);
        return hero;
    }

    void Put(Side side, Combatant hero, GridPosition cell)
    {
        Require(hero.IsAlive, "error_battle_hero_fallen");
        Require(Field.IsStartOf(side.Team, cell) && (Field.HolderOf(cell) ?? hero) == hero, "error_battle_cell");
        Field.Put(hero, cell);
        Aim();
    }

    /// <summary>
    /// Says whom each would go for, which is shown while heroes are placed. Between players that stays a secret.
    /// </summary>
    void Aim()
    {
        foreach (var who in Field.All)
            who.Target = IsBetweenPlayers ? null : Foresee(who).Target;
    }

    [MemberNotNull(nameof(Field))]
    void LayOut()
    {
        var round = Plan.Rounds[Round];
        Field = new(round.Map);
        Fight = null;
        Field.DrawUp(round.Enemies.Select(enemy => new Combatant(enemy, BattleTeamEnum.TEAM_TWO)));
    }

    void BeginFight()
    {
        _starts.Clear();
        foreach (var who in Field.All)
            _starts[who] = who.Cell;
        Fight = new(_rules, Field, _random, Round, Plan.Rounds[Round].Special, IsBetweenPlayers);
        Enter(BattleStatus.UpdateStart);
    }

    void EndFight(Fight fight)
    {
        Field.All.ForEach(who => who.CalmDown());
        Records.AddRange(Field.All.Select(who => (Round, who, who.Dealt, who.Taken, who.Health)));
        Sides.ForEach(RecordSpells);
        if (fight.Winner != BattleTeamEnum.TEAM_ONE || Round == Plan.Rounds.Count - 1)
            Winner = fight.Winner;
        Enter(BattleStatus.UpdateEnd);
    }

    void RecordSpells(Side side)
    {
        foreach (var cards in side.Spells.GroupBy(card => card.Spell.Id))
        {
            var casts = cards.SelectMany(card => card.Casts).ToList();
            if (casts.Count == 0)
                continue;
            int dealt = casts.Sum(cast => cast.Dealt);
            int reached = casts.Sum(cast => cast.Reached);
            SpellRecords.Add((Round, side, cards.Key, dealt, reached, casts.Count));
        }
        side.Spells.ForEach(card => card.Casts.Clear());
    }

    /// <summary>The survivors stand where they began the round before, if the new field has that place.</summary>
    void NextRound()
    {
        var survivors = Field.All.FindAll(who => who.IsAlive && who.Team == BattleTeamEnum.TEAM_ONE);
        Round++;
        LayOut();
        foreach (var who in survivors.Where(who => Field.IsStartOf(who.Team, _starts[who])))
            Field.Put(who, _starts[who]);
        Field.DrawUp(survivors.Except(Field.All));
        Aim();
        Sides.ForEach(side => side.IsReady = false);
        Enter(BattleStatus.WaitingForOpponent);
    }

    void Enter(BattleStatus status)
    {
        Status = status;
        _stepsInPhase = 0;
    }

    static void Require([DoesNotReturnIf(false)] bool condition, string error)
    {
        if (!condition)
            throw new Refusal(error);
    }
}
