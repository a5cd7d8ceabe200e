namespace Korvo.LocalServer;

/// <summary>Opens a labyrinth after the required mission, and a new one some minutes after its end.</summary>
static class Labyrinths
{
    static readonly TimeSpan TimeBetweenRuns = TimeSpan.FromMinutes(15);

    const int OfferedRecruits = 2;
    const int OfferedBounties = 3;

    public static LabyrinthTemplate GetLabyrinthTemplate(this Turn turn, LabyrinthRun run)
    {
        var all = turn.Content.Tables.Labyrinth.Labyrinths;
        return all.Find(template => template.Id == run.Template) ?? all[0];
    }

    [View(RemoteEventName.labyrinth_update)]
    static LabyrinthData GetLabyrinth(Turn turn)
    {
        var run = turn.Account.Labyrinth;
        if (run.Uid == null)
            return new() { IsLabyrinthDisabled = true };
        var template = turn.GetLabyrinthTemplate(run);
        return new()
        {
            IsStarted = run.IsStarted,
            FinishDate = run.FinishDate,
            FakeFinishDate = run.FinishDate, // the end that the client shows
            Uid = run.Uid,
            Id = run.Template,
            Level = template.FirstLevel,
            // The client calls the columns rows, and the rows columns.
            RowCount = template.Columns,
            ColumnCount = LabyrinthGenerator.Rows,
            Cells = [.. run.Places.Select(cell => CreateCellDto(turn, cell)), .. CreateBlockedCells(run, template)],
            UsedCharacters = turn.GetSquad(),
            ActiveBounties = turn.GetBounties(run.Bounties),
            HealCost = template.HealCost,
        };
    }

    /// <summary>The cells that cannot be entered. The client needs them to show the scenery.</summary>
    static IEnumerable<LabyrinthCellDto> CreateBlockedCells(LabyrinthRun run, LabyrinthTemplate template) =>
        from column in Enumerable.Range(1, template.Columns)
        from row in Enumerable.Range(1, LabyrinthGenerator.Rows)
        where !run.Places.Exists(cell => cell.Column == column && cell.Row == row)
        select new LabyrinthCellDto
        {
            PosX = column,
            PosY = row,
            TileSet = GetTileSet(template, column),
        };

    /// <summary>The last column has its own tile set. The others are spread evenly over the other columns.</summary>
    static string GetTileSet(LabyrinthTemplate template, int column) =>
        column == template.Columns
            ? template.TileSets[^1]
            : template.TileSets[(column - 1) * Math.Max(1, template.TileSets.Count - 1) / template.Columns];

    static LabyrinthCellDto CreateCellDto(Turn turn, LabyrinthRunCell cell) =>
        new()
        {
            Id = cell.Id,
            PosX = cell.Column,
            PosY = cell.Row,
            CellType = cell.Kind,
            TileSet = cell.TileSet,
            State = cell.State,
            Cost = cell.Price,
            IsCage = cell.IsCage,
            Rewards = cell.Chest,
            Bounties = turn.GetBounties(cell.Bounties),
            Units = turn.GetRecruits(cell),
            Mission = cell.Kind == LayrinthCellType.battle ? CreateMissionDto(turn, cell) : null,
        };

    static LabyrinthMisionDTO CreateMissionDto(Turn turn, LabyrinthRunCell cell) =>
        new()
        {
            Id = cell.Id,
            BattleDifficult = cell.Difficulty,
            Enemies = cell.Enemies,
            NumberOfRounds = 1,
            SceneIds = [turn.Content.Tables.Battle.Arenas[BattleTables.Tower].Scene],
            Power = cell.Enemies.Sum(enemy => turn.Content.CreateFighter(enemy, id: "").Power),
        };

    // ---- opening and closing ----

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn)
    {
        if (turn.Account.Labyrinth.Uid == null)
            OpenLabyrinth(turn);
    }

    [EventHandler]
    static void OnMissionWon(Turn turn, MissionWon won)
    {
        if (turn.Account.Labyrinth.Uid == null)
            OpenLabyrinth(turn);
    }

    [TimerHandler("labyrinth opens")]
    static void OpenLabyrinth(Turn turn)
    {
        if (turn.Account.IsBot)
            return;

        // If none is unlocked yet, this is called again after each won mission.
        var hardest = turn.Content.Tables.Labyrinth.Labyrinths.FindLast(template => IsUnlocked(turn, template));
        if (hardest != null)
            CreateRun(turn, hardest);
    }

    static bool IsUnlocked(Turn turn, LabyrinthTemplate template) =>
        turn.Account.GetMissionState(template.After) == MissionState.Complete;

    /// <summary>Schedules the next labyrinth, and notifies the client that the current one has closed.</summary>
    [TimerHandler("labyrinth closes")]
    static void CloseLabyrinth(Turn turn)
    {
        var finishDate = DateTimeOffset.FromUnixTimeSeconds(turn.Account.Labyrinth.FinishDate);
        turn.Schedule(finishDate + TimeBetweenRuns, OpenLabyrinth);
        turn.Refresh(RemoteEventName.labyrinth_update);
    }

    /// <summary>
    /// "!adm labyrinth" opens a new labyrinth at once, "!adm labyrinth labyrinth_3" a specific one. If the player has
    /// not unlocked any labyrinth yet, he also gets the required mission as won.
    /// </summary>
    [Command("labyrinth")]
    static void OpenLabyrinthByCommand(Turn turn, string[] arguments)
    {
        var all = turn.Content.Tables.Labyrinth.Labyrinths;
        var wanted = arguments is [var id] ? all.Find(template => template.Id == id) : all[0];
        turn.Require(wanted != null);
        string requiredMission = all[0].After;
        if (!IsUnlocked(turn, all[0]))
            turn.Grant(ItemType.MISSION.Of(requiredMission, 1));
        CreateRun(turn, wanted);
    }

    // ---- contents ----

    static void CreateRun(Turn turn, LabyrinthTemplate template)
    {
        var run = turn.Account.Labyrinth;
        run.Uid = turn.Account.CreateUid();
        run.Template = template.Id;
        run.IsStarted = false;
        run.Squad = [];
        run.Bounties = [];

        // After a long absence, the labyrinth starts now instead of when it was due. Otherwise it would be over before
        // the player could enter it.
        bool wouldBeOver = turn.Now + TimeSpan.FromSeconds(template.Seconds) < turn.ServerNow;
        var startTime = wouldBeOver ? turn.ServerNow : turn.Now;
        run.FinishDate = startTime.ToUnixTimeSeconds() + template.Seconds;

        var generator = new LabyrinthGenerator(turn.Content.Tables.Labyrinth, template, turn.Random);
        run.Places = generator
            .Generate()
            .ConvertAll(cell => CreateCell(turn, template, $"{run.Uid}-{cell.X}-{cell.Y}", cell.X, cell.Y, cell.Kind));
        run.EnterCell(run.Places[0]);

        turn.CancelTimer(OpenLabyrinth); // still set if a tester's command has opened this labyrinth early
        turn.Schedule(DateTimeOffset.FromUnixTimeSeconds(run.FinishDate), CloseLabyrinth);
        turn.Refresh(RemoteEventName.labyrinth_update);
    }

    static LabyrinthRunCell CreateCell(
        Turn turn,
        LabyrinthTemplate template,
        string id,
        int column,
        int row,
        LabyrinthCellTerms kind
    )
    {
        var cell = new LabyrinthRunCell
        {
            Id = id,
            Column = column,
            Row = row,
            Kind = kind.Type,
            IsCage = kind.IsCage,
            Price = kind.Price.Multiply(1),
            Difficulty = kind.Difficulty,
            Level = template.FirstLevel + (template.LastLevel - template.FirstLevel) * column / template.Columns,
            TileSet = GetTileSet(template, column),
        };
        switch (kind.Type)
        {
            case LayrinthCellType.battle:
                cell.Enemies = Json.Copy(Shuffle(turn, template.Enemies[kind.Difficulty])[0]);
                cell.Enemies.ForEach(enemy => enemy.Level = cell.Level);
                break;
            case LayrinthCellType.reward:
                cell.Chest = turn.RollItems(column == template.Columns ? template.LastChest : template.Chest);
                break;
        }
        return cell;
    }

    /// <summary>
    /// Decides what the relics, tents and cages of a run offer: bounties that suit at least one member of the squad,
    /// and recruits who are not in it. Nothing is offered twice before everything else was offered.
    /// </summary>
    public static void AssignCellOffers(this Turn turn)
    {
        var run = turn.Account.Labyrinth;
        var tables = turn.Content.Tables;
        var template = turn.GetLabyrinthTemplate(run);
        var squad = turn.GetSquad();

        var bounties = Shuffle(
            turn,
            from bounty in tables.Labyrinth.Bounties
            where bounty.Classes.Count == 0 || squad.Exists(unit => bounty.Classes.Contains(unit.UnitRole.UnitClass))
            select bounty.Id
        );
        var captives = Shuffle(turn, template.Captives);
        // Heroes that the player already has are offered last. Otherwise, the hirelings of this labyrinth come first.
        var hirelings = Shuffle(turn, tables.Heroes.Select(hero => hero.Id))
            .Where(id => !squad.Exists(unit => unit.TemplateId == id))
            .OrderBy(id => turn.Account.Heroes.Exists(own => own.IsAvailable && own.TemplateId == id))
            .ThenByDescending(template.Hirelings.Contains)
            .ToList();

        foreach (var cell in run.Places)
        {
            if (cell.Kind == LayrinthCellType.bounty)
                cell.Bounties = TakeInTurn(bounties, OfferedBounties);
            else if (cell.Kind == LayrinthCellType.unit)
                cell.Strangers = TakeInTurn(cell.IsCage ? captives : hirelings, OfferedRecruits);
        }

        // Draws from the start of the list, and moves what was drawn to its end.
        static List<string> TakeInTurn(List<string> deck, int count)
        {
            var taken = deck.Take(count).ToList();
            deck.RemoveRange(0, taken.Count);
            deck.AddRange(taken);
            return taken;
        }
    }

    static List<T> Shuffle<T>(Turn turn, IEnumerable<T> items)
    {
        var mixed = items.ToArray();
        turn.Random.Shuffle(mixed);
        return [.. mixed];
    }

    // ---- movement ----

    /// <summary>Moves the squad to a cell, and unlocks the cells after it. Returns all changed cells.</summary>
    public static List<LabyrinthCellDto> EnterCell(this LabyrinthRun run, LabyrinthRunCell cell) =>
        run.ChangeCellStates(other =>
            other.State switch
            {
                _ when other == cell => CellState.Current,
                CellState.Current => CellState.Completed,
                _ when IsNextTo(cell, other) => CellState.Available,
                CellState.Available or CellState.Selected => CellState.Locked,
                _ => other.State,
            }
        );

    static bool IsNextTo(LabyrinthRunCell cell, LabyrinthRunCell other) =>
        other.Column == cell.Column + 1 && Math.Abs(other.Row - cell.Row) <= 1;

    /// <summary>Selects a cell, and locks the other paths. Returns all changed cells.</summary>
    public static List<LabyrinthCellDto> SelectCell(this LabyrinthRun run, LabyrinthRunCell cell) =>
        run.ChangeCellStates(other =>
            other.State switch
            {
                _ when other == cell => CellState.Selected,
                CellState.Available => CellState.Locked,
                _ => other.State,
            }
        );

    static List<LabyrinthCellDto> ChangeCellStates(this LabyrinthRun run, Func<LabyrinthRunCell, CellState> getState)
    {
        var changes = run
            .Places.Select(cell => (Cell: cell, NewState: getState(cell)))
            .Where(change => change.Cell.State != change.NewState)
            .ToList();
        foreach (var (cell, newState) in changes)
            cell.State = newState;

        return changes.ConvertAll(change => new LabyrinthCellDto
        {
            Id = change.Cell.Id,
            PosX = change.Cell.Column,
            PosY = change.Cell.Row,
            CellType = change.Cell.Kind,
            State = change.NewState,
        });
    }
}
