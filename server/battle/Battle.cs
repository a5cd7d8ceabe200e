namespace Korvo.LocalServer;

using System.Diagnostics.CodeAnalysis;

/// <summary>
/// The simulation of one battle. In each round, the players place their heroes, and then the units fight. Only
/// <see cref="Step"/> and the players' commands change it, so the same plan and commands always produce the same
/// battle. A refused command changes nothing.
/// </summary>
public sealed partial class Battle
{
    public const int MaxSpeed = 3;

    /// <summary>The number of steps between the end of a fight and the healing of its winners.</summary>
    const int HealDelaySteps = 3;

    /// <summary>How many steps a round lasts after its fight, so that the client can show the last deaths.</summary>
    const int RoundEndSteps = 10;

    readonly BattleTables _tables;
    readonly Random _random;
    readonly Dictionary<BattleUnit, GridPosition> _startCells = [];
    int _stepsInPhase;

    public Battle(BattlePlan plan, BattleTables tables)
    {
        Plan = plan;
        _tables = tables;
        _random = new(plan.Seed);
        Sides = [.. plan.Parties.Select((party, index) => new Side(party, BattleTeamEnum.TEAM_ONE + index))];
        SetUpRound();
    }

    public BattlePlan Plan { get; }
    public List<Side> Sides { get; }
    public BattleGrid Grid { get; private set; }
    public BattleEmoticons Emoticons { get; } = new();

    /// <summary>All commands of the players so far. Together with the plan, they reproduce the whole battle.</summary>
    internal List<BattleCommand> Commands { get; } = [];

    /// <summary>The fight of the current round; null while heroes are being placed.</summary>
    public Fight? Fight { get; private set; }

    /// <summary>
    /// The current phase. Only <see cref="Step"/> changes it. While heroes are being placed, it is WaitingForOpponent,
    /// also in battles against the computer.
    /// </summary>
    public BattleStatus Status { get; private set; } = BattleStatus.WaitingForOpponent;
    public int StepId { get; private set; }
    public int Round { get; private set; }
    public int Speed { get; private set; } = 1;

    /// <summary>NONE until the battle is decided, which usually happens a few steps before its end.</summary>
    public BattleTeamEnum Winner { get; private set; }

    /// <summary>How many skins of the clan boss have burst. Each skin is worth one full health bar.</summary>
    public int BossWounds => Grid.Units.Sum(unit => unit.BurstSkinCount);

    /// <summary>Whether the side has won. A clan boss cannot die, so one burst skin is enough to beat it.</summary>
    public bool IsWonBy(Side side) => Winner == side.Team || BossWounds > 0;

    public bool IsBetweenPlayers => Sides.Count > 1;

    /// <summary>The duration of the current fight or, between players, of the placement before it.</summary>
    public float ElapsedSeconds
    {
        get
        {
            int placing = IsBetweenPlayers ? _stepsInPhase : 0;
            float steps = Fight?.ElapsedSteps ?? placing;
            return steps / Fight.StepsPerSecond;
        }
    }

    /// <summary>The time that the client shows. While two players place heroes, this is the remaining time.</summary>
    public float DisplayedSeconds =>
        Fight == null && IsBetweenPlayers ? Math.Max(_tables.PlacingSeconds - ElapsedSeconds, 0) : ElapsedSeconds;
    public BattleTables Tables => _tables;

    /// <summary>Damage dealt, damage taken and remaining health of each unit in each finished round.</summary>
    internal List<(int Round, BattleUnit Unit, int Dealt, int Taken, int Health)> UnitRecords { get; } = [];

    /// <summary>Damage dealt, targets hit and casts of each side's spells in each finished round.</summary>
    internal List<(int Round, Side Side, string Spell, int Dealt, int Targets, int Casts)> SpellRecords { get; } = [];

    /// <summary>Advances the battle by a tenth of a second. Each step results in one snapshot for clients.</summary>
    public void Step()
    {
        StepId++;
        _stepsInPhase++;
        _requestedSteps = Math.Max(_requestedSteps - 1, 0); // of a tester, see Battle.Testers.cs
        Fight?.EffectResolver.HitEvents.Clear();

        bool isRoundEnding = Status == BattleStatus.UpdateEnd && _stepsInPhase < RoundEndSteps;
        if (isRoundEnding)
        {
            if (_stepsInPhase == HealDelaySteps && Winner == BattleTeamEnum.NONE)
                Fight!.HealWinners();
        }
        else if (Winner != BattleTeamEnum.NONE)
        {
            // If a side has given up, the units are still fighting, so their actions are ended here.
            Grid.Units.ForEach(unit => unit.EndActions());
            SetStatus(BattleStatus.End);
        }
        else
            ContinuePhase();
    }

    /// <summary>Runs a step of the current phase. Each round has these four phases, in this order.</summary>
    void ContinuePhase()
    {
        switch (Status)
        {
            case BattleStatus.WaitingForOpponent:
                if (IsBetweenPlayers && ElapsedSeconds >= _tables.PlacingSeconds)
                    Sides.FindAll(side => !side.IsReady).ForEach(CompletePlacement);
                if (Sides.TrueForAll(side => side.IsReady))
                    StartFight();
                break;
            // The client places all units by the first snapshot of a fight, so no unit may move in it.
            case BattleStatus.UpdateStart:
                SetStatus(BattleStatus.Update);
                break;
            case BattleStatus.Update:
                if (Fight!.IsOver)
                    EndFight(Fight);
                else
                    ContinueFight(Fight);
                break;
            case BattleStatus.UpdateEnd: // If the battle were decided, Step would have ended it.
                StartNextRound();
                break;
        }
    }

    void ContinueFight(Fight fight)
    {
        foreach (var card in Sides.SelectMany(side => side.Spells))
            card.CooldownSteps = Math.Max(card.CooldownSteps - 1, 0);
        fight.Step();
    }

    /// <summary>Simulates the battle to its end. The heroes of both sides are placed automatically.</summary>
    public Battle RunToEnd(Action<Battle>? onStep = null)
    {
        while (Status != BattleStatus.End)
        {
            bool isPlacementPhase = Fight == null; // in the first step of each round
            if (isPlacementPhase)
                Sides.ForEach(PlaceAutomatically);
            Step();
            onStep?.Invoke(this);
        }
        return this;
    }

    /// <summary>
    /// Places a hero. One hero more than the limit is allowed for a moment, because the client places a replacement
    /// before it removes the replaced hero.
    /// </summary>
    public void AddHero(Side side, string uid, GridPosition cell)
    {
        var hero = GetHeroDuringPlacement(side, uid);
        Require(Grid.Units.Contains(hero) || GetPlacedUnits(side).Count() <= side.Party.Limit, "error_battle_too_many");
        PlaceHero(side, hero, cell);
        RecordCommand(side, BattleCommandType.AddHero, uid, cell);
    }

    public BattleUnit MoveHero(Side side, string uid, GridPosition cell)
    {
        var hero = GetPlacedHero(side, uid);
        PlaceHero(side, hero, cell);
        RecordCommand(side, BattleCommandType.MoveHero, uid, cell);
        return hero;
    }

    public void RemoveHero(Side side, string uid)
    {
        Grid.Remove(GetHeroDuringPlacement(side, uid));
        UpdateTargets();
        RecordCommand(side, BattleCommandType.RemoveHero, uid);
    }

    public void SwapHeroes(Side side, string uid, string otherUid)
    {
        var one = GetPlacedHero(side, uid);
        var other = GetPlacedHero(side, otherUid);
        var here = one.Cell;
        var there = other.Cell;
        Grid.Remove(one);
        Grid.Place(other, here);
        Grid.Place(one, there);
        UpdateTargets();
        RecordCommand(side, BattleCommandType.SwapHeroes, uid, other: otherUid);
    }

    public void ConfirmPlacement(Side side)
    {
        RequirePlacementPhase(side);
        Require(GetPlacedUnits(side).Any(), "error_battle_no_heroes");
        Require(GetPlacedUnits(side).Count() <= side.Party.Limit, "error_battle_too_many");
        side.IsReady = true;
        RecordCommand(side, BattleCommandType.ConfirmPlacement);
    }

    /// <summary>True if the spell only heals and healing no longer has any effect.</summary>
    public bool IsSpellUseless(SpellCard card) => Fight?.EffectResolver.HealingFactor == 0 && card.Spell.OnlyHeals;

    /// <summary>Casts a spell, which takes effect in the next step.</summary>
    /// <param name="targetHero">The id of one of the player's heroes, or null. The spell lands on his cell.</param>
    /// <returns>The id under which the snapshots report the effects of the spell.</returns>
    public string CastSpell(Side side, string spellId, int slot, GridPosition cell, string? targetHero = null)
    {
        // Neither the battle nor the fight of this round may be decided.
        Require(Status == BattleStatus.Update && Winner == BattleTeamEnum.NONE, "error_battle_phase");
        Require(Fight?.Winner == BattleTeamEnum.NONE, "error_battle_phase");

        var card =
            side.Spells.Find(card => card.Spell.Slot == slot && card.Spell.Id == spellId)
            ?? throw new Refusal("error_no_such_spell");
        Require(side.GetRemainingCasts(card) > 0 && !IsSpellUseless(card), "error_spell_used_up");
        Require(card.CooldownSteps == 0, "error_spell_resting");
        if (!string.IsNullOrEmpty(targetHero))
        {
            var hero = GetPlacedUnits(side).FirstOrDefault(unit => unit.Id == targetHero && unit.IsAlive);
            cell = hero?.Cell ?? throw new Refusal(ServerError.ERROR_UNIT_NOT_FIND);
        }
        Require(cell is { X: >= 0 and < ArenaMap.Width, Y: >= 0 and < ArenaMap.Height }, "error_battle_cell");

        card.CooldownSteps = card.Spell.Rest;
        side.CastCounts[spellId] = side.CastCounts.GetValueOrDefault(spellId) + 1;
        // The simulation treats a spell as a unit outside the grid.
        var spell = new BattleUnit(card.Spell.Fighter, side.Team)
        {
            Cell = cell,
            SquaredRadius = card.Spell.Radius * card.Spell.Radius,
        };
        card.Casts.Add(spell);
        RecordCommand(side, BattleCommandType.CastSpell, spellId, cell, number: slot);
        return Fight.CastSpell(spell);
    }

    /// <summary>
    /// Sets how fast the fight is simulated; 0 pauses it. This is not recorded, because it does not change the course
    /// of the battle.
    /// </summary>
    public void SetSpeed(int speed)
    {
        Require(speed is >= 0 and <= MaxSpeed && (speed == 1 || !IsBetweenPlayers), Refusal.BadRequest);
        Speed = speed;
    }

    /// <summary>Makes the other side win, unless the battle is already decided.</summary>
    public void GiveUp(Side side)
    {
        if (Winner != BattleTeamEnum.NONE)
            return;
        Winner = side.Team == BattleTeamEnum.TEAM_ONE ? BattleTeamEnum.TEAM_TWO : BattleTeamEnum.TEAM_ONE;
        RecordCommand(side, BattleCommandType.GiveUp);
    }

    /// <summary>For testers: makes the side win, unless the battle is already decided.</summary>
    public void DeclareWinner(Side side)
    {
        if (Winner != BattleTeamEnum.NONE)
            return;
        Winner = side.Team;
        RecordCommand(side, BattleCommandType.DeclareWinner);
    }

    /// <summary>Shows an emoticon to the players.</summary>
    /// <param name="delaySteps">The number of steps until the emoticon appears.</param>
    public void ShowEmoticon(Side side, string emoticon, int delaySteps = 1)
    {
        Emoticons.Add(side, emoticon, StepId + delaySteps);
        RecordCommand(side, BattleCommandType.ShowEmoticon, emoticon, number: delaySteps);
    }

    /// <summary>Removes the side's heroes from the grid, because a reconnecting client does not know them.</summary>
    public void ResetPlacement(Side side)
    {
        if (Fight != null)
            return;
        side.IsReady = false;
        side.Heroes.ForEach(Grid.Remove);
        UpdateTargets();
        RecordCommand(side, BattleCommandType.ResetPlacement);
    }

    /// <summary>The target that a unit would attack now, and the cell from which it would do so.</summary>
    public (BattleUnit? Target, GridPosition Goal) PredictTarget(BattleUnit unit) =>
        Fight?.PredictTarget(unit) ?? Grid.FindPathToTarget(unit, Grid.Units.FindAll(other => other.Team != unit.Team));

    /// <summary>
    /// Places the side's strongest heroes until the limit is reached, and marks the side as ready. Only bots
    /// and simulations do this, so it does not check the phase.
    /// </summary>
    public void PlaceAutomatically(Side side)
    {
        CompletePlacement(side);
        RecordCommand(side, BattleCommandType.PlaceAutomatically);
    }

    void RecordCommand(
        Side side,
        BattleCommandType type,
        string subject = "",
        GridPosition cell = default,
        string other = "",
        int number = 0
    ) => Commands.Add(new(StepId, Sides.IndexOf(side), type, subject, other, cell, number));

    void CompletePlacement(Side side)
    {
        var fighters = GetLineup(side);
        // AddHero allows one hero more than the limit.
        GetPlacedUnits(side).Except(fighters).ToList().ForEach(Grid.Remove);
        Grid.PlaceUnits(fighters.Except(Grid.Units));
        side.IsReady = true;
    }

    /// <summary>The heroes who fight if the player places no more: those already placed, then the strongest.</summary>
    public List<BattleUnit> GetLineup(Side side)
    {
        var others = side.Heroes.Except(Grid.Units).Where(hero => hero.IsAlive);
        return
        [
            .. GetPlacedUnits(side).Concat(others.OrderByDescending(hero => hero.Fighter.Power)).Take(side.Party.Limit),
        ];
    }

    IEnumerable<BattleUnit> GetPlacedUnits(Side side) => Grid.Units.Where(unit => unit.Team == side.Team);

    void RequirePlacementPhase(Side side) =>
        Require(Fight == null && !side.IsReady && Winner == BattleTeamEnum.NONE, "error_battle_phase");

    BattleUnit GetHeroDuringPlacement(Side side, string uid)
    {
        RequirePlacementPhase(side);
        return side.Heroes.Find(hero => hero.Id == uid) ?? throw new Refusal(ServerError.ERROR_UNIT_NOT_FIND);
    }

    BattleUnit GetPlacedHero(Side side, string uid)
    {
        var hero = GetHeroDuringPlacement(side, uid);
        Require(Grid.Units.Contains(hero), ServerError.ERROR_UNIT_NOT_FIND);
        return hero;
    }

    void PlaceHero(Side side, BattleUnit hero, GridPosition cell)
    {
        Require(hero.IsAlive, "error_battle_hero_fallen");
        Require(Grid.IsSpawnCell(side.Team, cell) && Grid.HasRoomFor(hero, cell), "error_battle_cell");
        Grid.Place(hero, cell);
        UpdateTargets();
    }

    /// <summary>
    /// Updates the targets that the client shows during placement. In a battle between players, no targets are shown,
    /// because they would reveal the opponent's units.
    /// </summary>
    void UpdateTargets()
    {
        foreach (var unit in Grid.Units)
            unit.Target = IsBetweenPlayers ? null : PredictTarget(unit).Target;
    }

    [MemberNotNull(nameof(Grid))]
    void SetUpRound()
    {
        var round = Plan.Rounds[Round];
        Grid = new(round.Map);
        Fight = null;
        Grid.PlaceUnits(round.Enemies.Select(enemy => new BattleUnit(enemy, BattleTeamEnum.TEAM_TWO)));
    }

    void StartFight()
    {
        _startCells.Clear();
        foreach (var unit in Grid.Units)
            _startCells[unit] = unit.Cell;
        Fight = new(_tables, Grid, _random, Round, Plan.Rounds[Round].Special, IsBetweenPlayers);
        SetStatus(BattleStatus.UpdateStart);
    }

    void EndFight(Fight fight)
    {
        Grid.Units.ForEach(unit => unit.EndActions());
        // The units keep these values until the next fight starts.
        UnitRecords.AddRange(Grid.Units.Select(unit => (Round, unit, unit.DamageDealt, unit.DamageTaken, unit.Health)));
        Sides.ForEach(RecordSpells);

        // Team one must win all rounds, and loses the battle with the first lost one.
        bool isLastRound = Round == Plan.Rounds.Count - 1;
        if (isLastRound || fight.Winner != BattleTeamEnum.TEAM_ONE)
            Winner = fight.Winner;
        SetStatus(BattleStatus.UpdateEnd);
    }

    void RecordSpells(Side side)
    {
        foreach (var cards in side.Spells.GroupBy(card => card.Spell.Id))
        {
            var casts = cards.SelectMany(card => card.Casts).ToList();
            if (casts.Count == 0)
                continue;
            int dealt = casts.Sum(cast => cast.DamageDealt);
            int reached = casts.Sum(cast => cast.TargetsHit);
            SpellRecords.Add((Round, side, cards.Key, dealt, reached, casts.Count));
        }
        side.Spells.ForEach(card => card.Casts.Clear());
    }

    /// <summary>Starts the next round. Survivors return to their last start cells, if the new map has them.</summary>
    void StartNextRound()
    {
        var survivors = Grid.Units.FindAll(unit => unit.IsAlive && unit.Team == BattleTeamEnum.TEAM_ONE);
        Round++;
        SetUpRound();
        foreach (var unit in survivors.Where(unit => Grid.IsSpawnCell(unit.Team, _startCells[unit])))
            Grid.Place(unit, _startCells[unit]);
        Grid.PlaceUnits(survivors.Except(Grid.Units));
        UpdateTargets();
        Sides.ForEach(side => side.IsReady = false);
        SetStatus(BattleStatus.WaitingForOpponent);
    }

    void SetStatus(BattleStatus status)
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
