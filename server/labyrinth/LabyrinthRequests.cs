namespace Korvo.LocalServer;

/// <summary>
/// Moves the squad through the labyrinth. The player pays for a cell when he selects it. A cell with a battle or a
/// choice stays selected until the battle is won or the choice is made. Meanwhile, the other paths are locked.
/// </summary>
static class LabyrinthRequests
{
    /// <summary>The share of its maximum health that each living unit regains at a fountain.</summary>
    const float FountainHealFraction = 0.3f;

    /// <summary>The share of its maximum health that each living unit regains after a victory.</summary>
    const float VictoryHealFraction = 0.1f;

    /// <summary>Starts the run. For a run that has already started, this only sends the labyrinth again.</summary>
    [Request(RemoteEventName.activation_labyrinth)]
    static void StartRun(Turn turn, LabyrinthStartModel request)
    {
        var run = GetOpenRun(turn);
        turn.Require(request.LabyrinthId == run.Template, "error_labyrinth_over");
        if (!run.IsStarted)
        {
            turn.AssembleSquad();
            turn.Require(run.Squad.Count > 0, "error_battle_no_heroes");
            turn.AssignCellOffers();
            run.IsStarted = true;
        }
        turn.Refresh(RemoteEventName.labyrinth_update);
    }

    // ---- cells without a battle or a choice ----

    [Request(RemoteEventName.labyrinth_move_to_cell, RepliesWithChanges = true)]
    static MoveToLabyrinthCellResultModel MoveToCell(Turn turn, MoveToLabyrynthCellModel request) =>
        EnterCell(turn, GetReachableCell(turn, request.CellId, LayrinthCellType.free));

    [Request(RemoteEventName.labyrinth_get_reward, RepliesWithChanges = true)]
    static MoveToLabyrinthCellResultModel OpenChest(Turn turn, MoveToLabyrynthCellModel request)
    {
        var cell = GetReachableCell(turn, request.CellId, LayrinthCellType.reward);
        var reply = EnterCell(turn, cell);
        reply.AddedItems = turn.GrantBeyondLimits(cell.Chest);

        bool isLastChest = cell == turn.Account.Labyrinth.Places[^1]; // each labyrinth ends with a chest
        if (isLastChest)
            turn.Publish(new LabyrinthCompleted(turn.Account.Labyrinth.Template));
        return reply;
    }

    [Request(RemoteEventName.labyrinth_fountain, RepliesWithChanges = true)]
    static MoveToLabyrinthCellResultModel UseFountain(Turn turn, MoveToLabyrynthCellModel request)
    {
        var reply = EnterCell(turn, GetReachableCell(turn, request.CellId, LayrinthCellType.fountain));
        reply.Units = HealSquad(
            turn,
            (unit, maxHealth) => unit.Health > 0 ? (int)MathF.Ceiling(maxHealth * FountainHealFraction) : 0
        );
        return reply;
    }

    // ---- cells with a battle or a choice ----

    /// <summary>
    /// Selects a cell with a battle, which the client then starts by a second request. After a defeat, the player can
    /// select the cell again without paying.
    /// </summary>
    [Request(RemoteEventName.join_labyrinth_battle, RepliesWithChanges = true)]
    static MoveToLabyrinthCellResultModel SelectBattleCell(Turn turn, MoveToLabyrynthCellModel request)
    {
        var cell = GetReachableCell(turn, request.CellId, LayrinthCellType.battle);
        RequireSurvivors(turn);
        return new()
        {
            SpentItems = PayForCell(turn, cell),
            AddedItems = [],
            Cells = turn.Account.Labyrinth.SelectCell(cell),
            Units = turn.GetSquad(),
        };
    }

    /// <summary>
    /// Starts the battle on the selected cell. A running battle cannot be restarted, because that would restore the
    /// squad's health. If the client has not entered it yet, it gets the invitation again.
    /// </summary>
    [Request(RemoteEventName.try_battle_labyrinth_start)]
    static void StartBattle(Turn turn, TryBattleStartData request)
    {
        var cell = GetSelectedCell(turn, request.MissionId, LayrinthCellType.battle);

        var battles = turn.Server.Battles;
        var running = battles.FindUnfinishedBattle(turn.Player, cell.Id);
        if (running != null)
        {
            // The battle continues after the player has left it for another one, but he cannot enter it again.
            var currentBattle = battles.FindCurrentBattle(turn.Player);
            bool hasLeft = currentBattle != running;
            bool hasEntered = running.Execute(turn.Player, (_, side) => side.HasEntered);
            turn.Require(!hasLeft && !hasEntered, "error_already_in_battle");
            turn.SendBattleInvite(running.Plan);
            return;
        }

        RequireSurvivors(turn);
        turn.StartBattle(turn.CreateBattlePlan(cell), isDebug: request.Debug, isStepByStep: request.Step);
    }

    internal static BattlePlan CreateBattlePlan(this Turn turn, LabyrinthRunCell cell)
    {
        var squad = turn.GetSquad().Where(unit => unit.CurrentHealth > 0).Select(turn.Content.CreateFighter).ToList();
        var party = turn.CreateParty() with { Heroes = squad };
        return turn.Content.CreateBattlePlan(cell, party, turn.Account.CreateUid(), turn.Random.Next());
    }

    /// <summary>Selects a cell with a choice. The squad enters it by the second request, which contains the choice.</summary>
    [Request(RemoteEventName.select_labyrinth_cell, RepliesWithChanges = true)]
    static MoveToBattleLabyrinthCellResultModel SelectCell(Turn turn, MoveToLabyrynthCellModel request)
    {
        var cell = GetReachableCell(
            turn,
            request.CellId,
            LayrinthCellType.bounty,
            LayrinthCellType.unit,
            LayrinthCellType.resurrection
        );
        return new() { SpentItems = PayForCell(turn, cell), Cells = turn.Account.Labyrinth.SelectCell(cell) };
    }

    [Request(RemoteEventName.labyrinth_add_unit)]
    static UnitResultModel RecruitUnit(Turn turn, AddLabyrinthUnitModel request)
    {
        var cell = GetSelectedCell(turn, request.CellId, LayrinthCellType.unit);
        turn.Require(cell.Strangers.Contains(request.UnitId), "error_labyrinth_choice");
        turn.AddToSquad(LabyrinthSquad.CreateRecruit(cell, request.UnitId));
        return new() { Cells = turn.Account.Labyrinth.EnterCell(cell), Units = turn.GetSquad() };
    }

    [Request(RemoteEventName.labyrinth_get_bounty)]
    static AddBountyResultModel CollectBounty(Turn turn, AddLabyrinthBountyModel request)
    {
        var run = turn.Account.Labyrinth;
        var cell = GetSelectedCell(turn, request.CellId, LayrinthCellType.bounty);
        turn.Require(cell.Bounties.Contains(request.BountyId), "error_labyrinth_choice");
        turn.AddBounty(request.BountyId);
        return new()
        {
            Cells = run.EnterCell(cell),
            Units = turn.GetSquad(),
            Bounties = turn.GetBounties(run.Bounties),
        };
    }

    /// <summary>
    /// Restores a unit's full health at the phoenix, even after its death. The player must choose a unit to go on, so a
    /// healthy one is allowed too.
    /// </summary>
    [Request(RemoteEventName.labyrinth_resurrect_unit)]
    static UnitResultModel ResurrectUnit(Turn turn, ResurrectLabyrinthModel request)
    {
        var cell = GetSelectedCell(turn, request.CellId, LayrinthCellType.resurrection);
        var unit = GetSquadMember(turn, request.UnitUid);
        return new() { Cells = turn.Account.Labyrinth.EnterCell(cell), Units = HealFully(turn, unit) };
    }

    /// <summary>Restores the full health of one unit for phoenix blood. Possible at any time during the run.</summary>
    [Request(RemoteEventName.labyrinth_heal_unit, RepliesWithChanges = true)]
    static HealLabyrinthUnitResultModel HealUnit(Turn turn, HealLabyrinthUnitModel request)
    {
        var run = GetOpenRun(turn);
        var unit = GetSquadMember(turn, request.UnitUid);
        turn.Require(unit.Health < turn.GetMaxHealthByUnit()[unit.Id], "error_labyrinth_unhurt");

        var healCost = turn.GetLabyrinthTemplate(run).HealCost;
        return new()
        {
            SpentItems = turn.SetPurpose(unit.Id).Pay(healCost).WithPositiveCounts(),
            Units = HealFully(turn, unit),
        };
    }

    /// <summary>Whether the run that the battle belongs to is still open.</summary>
    internal static bool IsLabyrinthBattleOpen(this Turn turn, BattlePlan plan) =>
        turn.UnixNow < turn.Account.Labyrinth.FinishDate
        && turn.Account.Labyrinth.Places.Exists(cell => cell.Id == plan.MissionId);

    /// <summary>Updates the squad's health after a battle. A victory also moves it to the cell.</summary>
    [EventHandler]
    internal static void OnBattleEnded(Turn turn, BattleEnded ended)
    {
        if (ended.Result.BattleType != BattleType.LABYRINTH)
            return;

        // The cell may be missing: the run may have ended during the battle, and a new labyrinth may have opened.
        var run = turn.Account.Labyrinth;
        if (run.Places.Find(cell => cell.Id == ended.Result.MissionId) is not { State: CellState.Selected } cell)
            return;

        foreach (var unit in run.Squad)
            unit.Health = Math.Max(0, ended.Health.GetValueOrDefault(unit.Id, unit.Health));

        var healthAfterBattle = run.Squad.ToDictionary(unit => unit.Id, unit => unit.Health);
        if (ended.IsWon)
        {
            run.EnterCell(cell);
            HealSquad(turn, (unit, maxHealth) => unit.Health > 0 ? (int)(maxHealth * VictoryHealFraction) : 0);
        }

        ended.Result.UnitHeal = run
            .Squad.FindAll(unit => ended.Heroes.Contains(unit.Id))
            .ConvertAll(unit => new UnitHealModel
            {
                UnitId = unit.Id,
                HealthBefore = healthAfterBattle[unit.Id],
                HealthAfter = unit.Health,
            });
        turn.Refresh(RemoteEventName.labyrinth_update);
    }

    // ---- checks ----

    static LabyrinthRun GetOpenRun(Turn turn)
    {
        var run = turn.Account.Labyrinth;
        turn.Require(run.Uid != null && turn.UnixNow < run.FinishDate, "error_labyrinth_over");
        return run;
    }

    /// <summary>Returns a cell that the squad can go to, or has already selected.</summary>
    static LabyrinthRunCell GetReachableCell(Turn turn, string id, params LayrinthCellType[] kinds)
    {
        var cell = GetCell(turn, id, kinds);
        turn.Require(cell.State is CellState.Available or CellState.Selected, "error_labyrinth_cell");
        return cell;
    }

    static LabyrinthRunCell GetSelectedCell(Turn turn, string id, LayrinthCellType kind)
    {
        var cell = GetCell(turn, id, kind);
        turn.Require(cell.State == CellState.Selected, "error_labyrinth_cell");
        return cell;
    }

    static LabyrinthRunCell GetCell(Turn turn, string id, params LayrinthCellType[] kinds)
    {
        var run = GetOpenRun(turn);
        turn.Require(run.IsStarted, "error_labyrinth_cell");
        return run.Places.Find(cell => cell.Id == id && kinds.Contains(cell.Kind))
            ?? throw new Refusal("error_labyrinth_cell");
    }

    static void RequireSurvivors(Turn turn) =>
        turn.Require(turn.Account.Labyrinth.Squad.Exists(unit => unit.Health > 0), "error_labyrinth_fallen");

    static SquadMember GetSquadMember(Turn turn, string uid) =>
        turn.Account.Labyrinth.Squad.Find(unit => unit.Id == uid) ?? throw new Refusal(ServerError.ERROR_UNIT_NOT_FIND);

    // ---- changes ----

    /// <summary>Takes the price of a cell, unless the player paid it when he selected the cell.</summary>
    static List<InventoryItemDto> PayForCell(Turn turn, LabyrinthRunCell cell) =>
        cell.State == CellState.Available ? turn.Pay(cell.Price).WithPositiveCounts() : [];

    static MoveToLabyrinthCellResultModel EnterCell(Turn turn, LabyrinthRunCell cell) =>
        new()
        {
            SpentItems = PayForCell(turn, cell),
            AddedItems = [],
            Cells = turn.Account.Labyrinth.EnterCell(cell),
        };

    static List<LabyrinthCharacterDto> HealFully(Turn turn, SquadMember member) =>
        HealSquad(turn, (unit, maxHealth) => unit == member ? maxHealth : 0);

    /// <summary>Heals the squad, but no member beyond its maximum health.</summary>
    /// <param name="getHealing">Gets a squad member and its maximum health, and returns how much it regains.</param>
    /// <returns>The squad, with the health of each member before and after the healing.</returns>
    static List<LabyrinthCharacterDto> HealSquad(Turn turn, Func<SquadMember, int, int> getHealing)
    {
        var squad = turn.Account.Labyrinth.Squad;
        var healthBefore = squad.ToDictionary(unit => unit.Id, unit => unit.Health);
        var maxHealthByUnit = turn.GetMaxHealthByUnit();
        foreach (var unit in squad)
        {
            int maxHealth = maxHealthByUnit[unit.Id];
            unit.Health = Math.Min(unit.Health + getHealing(unit, maxHealth), maxHealth);
        }
        return turn.GetSquad(healthBefore);
    }
}

/// <summary>The last chest of a labyrinth was opened.</summary>
public sealed record LabyrinthCompleted(string Template) : DomainEvent;
