namespace Korvo.LocalServer;

using System.Diagnostics.CodeAnalysis;

/// <summary>
/// The simulation of one battle. In each round, the players place their heroes, and then the units fight. Only
/// <see cref="Step"/> and the players' commands change it, so the same plan and commands always produce the same
/// battle. A refused command changes nothing.
/// </summary>
public sealed partial class Battle
{
    public const int TopSpeed = 3;

    /// <summary>How many steps after a fight its winners get some health back.</summary>
    const int BreathAfter = 3;

    /// <summary>How many steps a round lasts after its fight, so that the client can show the last deaths.</summary>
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

    /// <summary>All commands of the players so far. Together with the plan, they reproduce the whole battle.</summary>
    internal List<BattleCommand> Commands { get; } = [];

    /// <summary>The fight of the current round; null while heroes are being placed.</summary>
    public Fight? Fight { get; private set; }

    /// <summary>The current phase. Only <see cref="Step"/> changes it.</summary>
    public BattleStatus Status { get; private set; } = BattleStatus.WaitingForOpponent;
    public int StepId { get; private set; }
    public int Round { get; private set; }
    public int Speed { get; private set; } = 1;

    /// <summary>NONE until the battle is decided, which usually happens a few steps before its end.</summary>
    public BattleTeamEnum Winner { get; private set; }

    /// <summary>How many skins of the clan boss have burst. Each skin is worth one full health bar.</summary>
    public int Wounds => Field.All.Sum(who => who.BurstSkins);

    /// <summary>Whether the side has won. A clan boss cannot die, so one burst skin is enough to beat it.</summary>
    public bool IsWonBy(Side side) => Winner == side.Team || Wounds > 0;

    public bool IsBetweenPlayers => Sides.Count > 1;

    /// <summary>The duration of the current fight or, between players, of the placement before it.</summary>
    public float Seconds
    {
        get
        {
            int placing = IsBetweenPlayers ? _stepsInPhase : 0;
            float steps = Fight?.Steps ?? placing;
            return steps / Fight.StepsPerSecond;
        }
    }

    /// <summary>The time that the client shows. While two players place heroes, it is the time left for that.</summary>
    public float ShownSeconds =>
        Fight == null && IsBetweenPlayers ? Math.Max(_rules.PlacingSeconds - Seconds, 0) : Seconds;
    public BattleTables Rules => _rules;

    /// <summary>Damage dealt, damage taken and remaining health of each unit in each finished round.</summary>
    internal List<(int Round, Combatant Who, int Dealt, int Taken, int Health)> Records { get; } = [];

    /// <summary>Damage dealt, targets hit and casts of each side's spells in each finished round.</summary>
    internal List<(int Round, Side Side, string Spell, int Dealt, int Targets, int Casts)> SpellRecords { get; } = [];

    /// <summary>Advances the battle by a tenth of a second. Each step results in one snapshot for clients.</summary>
    public void Step()
    {
        StepId++;
        _stepsInPhase++;
        _stepsAsked = Math.Max(_stepsAsked - 1, 0);
        Fight?.Impacts.Fires.Clear();
        switch (Status)
        {
            // A fight has the statuses UpdateStart, Update and UpdateEnd, in this order.
            case BattleStatus.UpdateEnd when _stepsInPhase < Aftermath:
                if (_stepsInPhase == BreathAfter && Winner == BattleTeamEnum.NONE)
                    Fight!.Breathe();
                break;
            case var _ when Winner != BattleTeamEnum.NONE:
                // After a side has given up, the other units are still in the middle of the fight.
                Field.All.ForEach(who => who.CalmDown());
                Enter(BattleStatus.End);
                break;
            case BattleStatus.WaitingForOpponent:
                if (IsBetweenPlayers && Seconds >= _rules.PlacingSeconds)
                    Sides.FindAll(side => !side.IsReady).ForEach(MakeReady);
                if (Sides.TrueForAll(side => side.IsReady))
                    BeginFight();
                break;
            // The client places all units by the first snapshot of a fight, so no unit may move in it.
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

    /// <summary>Simulates the battle to its end. The heroes of both sides are placed automatically.</summary>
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
    /// Places a hero. One hero more than the limit is allowed for a moment: a hero who replaces another one is placed
    /// before that one is removed.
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

    /// <summary>Whether the spell only heals, while healing no longer has any effect.</summary>
    public bool IsUseless(SpellCard card) => Fight?.Impacts.Healing == 0 && card.Spell.OnlyHeals;

    /// <summary>Casts a spell, which takes effect in the next step.</summary>
    /// <param name="targetHero">The id of one of the player's heroes, or null. The spell lands on his cell.</param>
    /// <returns>The id under which the snapshots report the effects of the spell.</returns>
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

    /// <summary>Makes the other side win, unless the battle is already decided.</summary>
    public void GiveUp(Side side)
    {
        if (Winner != BattleTeamEnum.NONE)
            return;
        Winner = side.Team == BattleTeamEnum.TEAM_ONE ? BattleTeamEnum.TEAM_TWO : BattleTeamEnum.TEAM_ONE;
        Note(side, BattleAct.GiveUp);
    }

    /// <summary>For testers: makes the side win, unless the battle is already decided.</summary>
    public void Win(Side side)
    {
        if (Winner != BattleTeamEnum.NONE)
            return;
        Winner = side.Team;
        Note(side, BattleAct.Win);
    }

    /// <summary>Shows an emoticon to the players.</summary>
    /// <param name="delaySteps">The number of steps until the emoticon appears.</param>
    public void ShowFace(Side side, string face, int after = 1)
    {
        Chatter.Show(side, face, StepId + after);
        Note(side, BattleAct.ShowFace, face, number: after);
    }

    /// <summary>Removes the side's heroes from the grid, because a reconnecting client does not know them.</summary>
    public void TakeBack(Side side)
    {
        if (Fight != null)
            return;
        side.IsReady = false;
        side.Heroes.ForEach(Field.Remove);
        Aim();
        Note(side, BattleAct.TakeBack);
    }

    /// <summary>The target that a unit would attack now, and the cell from which it would do so.</summary>
    public (Combatant? Target, GridPosition Goal) Foresee(Combatant who) =>
        Fight?.Foresee(who) ?? Field.Approach(who, Field.All.FindAll(other => other.Team != who.Team));

    /// <summary>Fills the side's free places with its strongest heroes, and marks the side as ready.</summary>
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

    /// <summary>The heroes who fight if the player places no more: those already placed, then the strongest.</summary>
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
    /// Updates the targets that the client shows during placement. Between players there are none, because they would
    /// reveal the opponent's units.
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

    /// <summary>Starts the next round. Survivors return to their last start cells, if the new map has them.</summary>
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
