namespace Korvo.LocalServer;

/// <summary>Opens a labyrinth after the required mission, and a new one some minutes after its end.</summary>
static class Labyrinths
{
    static readonly TimeSpan Rest = TimeSpan.FromMinutes(15);

    const int OfferedStrangers = 2;
    const int OfferedBounties = 3;

    public static LabyrinthTemplate TemplateOf(this Turn turn, LabyrinthRun run)
    {
        var all = turn.Content.Rules.Labyrinth.Labyrinths;
        return all.Find(template => template.Id == run.Template) ?? all[0];
    }

    [View(RemoteEventName.labyrinth_update)]
    static LabyrinthData Show(Turn turn)
    {
        var run = turn.Account.Labyrinth;
        if (run.Uid == null)
            return new() { IsLabyrinthDisabled = true };
        var template = turn.TemplateOf(run);
        return new()
        {
            IsStarted = run.IsStarted,
            FinishDate = run.FinishDate,
            FakeFinishDate = run.FinishDate,
            Uid = run.Uid,
            Id = run.Template,
            Level = template.FirstLevel,
            RowCount = template.Columns,
            ColumnCount = LabyrinthLayout.Rows,
            Cells = [.. run.Places.Select(place => Cell(turn, place)), .. Rock(run, template)],
            UsedCharacters = turn.Squad(),
            ActiveBounties = turn.BountiesOf(run.Bounties),
            HealCost = template.HealCost,
        };
    }

    /// <summary>The cells that cannot be entered. The client needs them to show the scenery.</summary>
    static IEnumerable<LabyrinthCellDto> Rock(LabyrinthRun run, LabyrinthTemplate template) =>
        from column in Enumerable.Range(1, template.Columns)
        from row in Enumerable.Range(1, LabyrinthLayout.Rows)
        where !run.Places.Exists(place => place.Column == column && place.Row == row)
        select new LabyrinthCellDto
        {
            PosX = column,
            PosY = row,
            TileSet = TileSetOf(template, column),
        };

    /// <summary>The last tile set is for the column of the last chest. The others are spread over the rest.</summary>
    static string TileSetOf(LabyrinthTemplate template, int column) =>
        column == template.Columns
            ? template.TileSets[^1]
            : template.TileSets[(column - 1) * Math.Max(1, template.TileSets.Count - 1) / template.Columns];

    static LabyrinthCellDto Cell(Turn turn, LabyrinthPlace place) =>
        new()
        {
            Id = place.Id,
            PosX = place.Column,
            PosY = place.Row,
            CellType = place.Kind,
            TileSet = place.TileSet,
            State = place.State,
            Cost = place.Price,
            IsCage = place.IsCage,
            Rewards = place.Chest,
            Bounties = turn.BountiesOf(place.Bounties),
            Units = turn.StrangersOf(place),
            Mission = place.Kind == LayrinthCellType.battle ? Mission(turn, place) : null,
        };

    static LabyrinthMisionDTO Mission(Turn turn, LabyrinthPlace place) =>
        new()
        {
            Id = place.Id,
            BattleDifficult = place.Difficulty,
            Enemies = place.Enemies,
            NumberOfRounds = 1,
            SceneIds = [turn.Content.Rules.Battle.Arenas[BattleTables.Tower].Scene],
            Power = place.Enemies.Sum(enemy => turn.Content.FighterOf(enemy, "").Power),
        };

    // ---- opening and closing ----

    [EventHandler]
    static void LookIn(Turn turn, PlayerArrived arrived)
    {
        if (turn.Account.Labyrinth.Uid == null)
            Open(turn);
    }

    [EventHandler]
    static void Reach(Turn turn, MissionWon won)
    {
        if (turn.Account.Labyrinth.Uid == null)
            Open(turn);
    }

    [TimerHandler("labyrinth opens")]
    static void Open(Turn turn)
    {
        if (turn.Account.IsBot)
            return;
        var hardest = turn.Content.Rules.Labyrinth.Labyrinths.FindLast(template => IsReached(turn, template));
        if (hardest != null)
            Open(turn, hardest);
    }

    static bool IsReached(Turn turn, LabyrinthTemplate template) =>
        turn.Account.StateOf(template.After) == MissionState.Complete;

    /// <summary>Schedules the next labyrinth, and informs the client that this one has closed.</summary>
    [TimerHandler("labyrinth closes")]
    static void Close(Turn turn)
    {
        turn.Schedule(DateTimeOffset.FromUnixTimeSeconds(turn.Account.Labyrinth.FinishDate) + Rest, Open);
        turn.Refresh(RemoteEventName.labyrinth_update);
    }

    /// <summary>
    /// "!adm labyrinth" opens a new labyrinth at once, "!adm labyrinth labyrinth_3" a specific one. If the player has
    /// not unlocked any labyrinth yet, he also gets the required mission as won.
    /// </summary>
    [Command("labyrinth")]
    static void OpenNow(Turn turn, string[] words)
    {
        var all = turn.Content.Rules.Labyrinth.Labyrinths;
        var wanted = words is [var id] ? all.Find(template => template.Id == id) : all[0];
        turn.Require(wanted != null);
        if (!IsReached(turn, all[0]))
            turn.Grant(ItemType.MISSION.Of(all[0].After, 1));
        Open(turn, wanted);
    }

    // ---- contents ----

    static void Open(Turn turn, LabyrinthTemplate template)
    {
        var run = turn.Account.Labyrinth;
        run.Uid = turn.Account.NewUid();
        run.Template = template.Id;
        run.IsStarted = false;
        run.Squad = [];
        run.Bounties = [];
        // After a long absence, the labyrinth starts now instead of when it was due. Otherwise it would be over before
        // the player could enter it.
        var begin = turn.Now + TimeSpan.FromSeconds(template.Seconds) < turn.ServerNow ? turn.ServerNow : turn.Now;
        run.FinishDate = begin.ToUnixTimeSeconds() + template.Seconds;
        run.Places = new LabyrinthLayout(turn.Content.Rules.Labyrinth, template, turn.Random)
            .Lay()
            .ConvertAll(cell => Furnish(turn, template, $"{run.Uid}-{cell.X}-{cell.Y}", cell.X, cell.Y, cell.Kind));
        run.Enter(run.Places[0]);
        turn.CancelTimer(Open);
        turn.Schedule(DateTimeOffset.FromUnixTimeSeconds(run.FinishDate), Close);
        turn.Refresh(RemoteEventName.labyrinth_update);
    }

    static LabyrinthPlace Furnish(
        Turn turn,
        LabyrinthTemplate template,
        string id,
        int column,
        int row,
        LabyrinthCellTerms kind
    )
    {
        var place = new LabyrinthPlace
        {
            Id = id,
            Column = column,
            Row = row,
            Kind = kind.Type,
            IsCage = kind.IsCage,
            Price = kind.Price.Multiply(1),
            Difficulty = kind.Difficulty,
            Level = template.FirstLevel + (template.LastLevel - template.FirstLevel) * column / template.Columns,
            TileSet = TileSetOf(template, column),
        };
        switch (kind.Type)
        {
            case LayrinthCellType.battle:
                place.Enemies = Json.Copy(Mixed(turn, template.Enemies[kind.Difficulty])[0]);
                place.Enemies.ForEach(enemy => enemy.Level = place.Level);
                break;
            case LayrinthCellType.reward:
                place.Chest = turn.Roll(column == template.Columns ? template.LastChest : template.Chest);
                break;
        }
        return place;
    }

    /// <summary>
    /// Decides what the relics, tents and cages of a run offer: bounties that suit at least one member of the squad,
    /// and recruits who are not in it. Nothing is offered twice before everything else was offered.
    /// </summary>
    public static void DealOffers(this Turn turn)
    {
        var run = turn.Account.Labyrinth;
        var rules = turn.Content.Rules;
        var template = turn.TemplateOf(run);
        var squad = turn.Squad();
        var bounties = Mixed(
            turn,
            from bounty in rules.Labyrinth.Bounties
            where bounty.Classes.Count == 0 || squad.Exists(unit => bounty.Classes.Contains(unit.UnitRole.UnitClass))
            select bounty.Id
        );
        var captives = Mixed(turn, template.Captives);
        // Heroes that the player already has are offered last.
        var hirelings = Mixed(turn, rules.Heroes.Select(hero => hero.Id))
            .Where(id => !squad.Exists(unit => unit.TemplateId == id))
            .OrderBy(id => turn.Account.Heroes.Exists(own => own.IsAvailable && own.TemplateId == id))
            .ThenByDescending(template.Hirelings.Contains)
            .ToList();
        foreach (var place in run.Places)
            if (place.Kind == LayrinthCellType.bounty)
                place.Bounties = Deal(bounties, OfferedBounties);
            else if (place.Kind == LayrinthCellType.unit)
                place.Strangers = Deal(place.IsCage ? captives : hirelings, OfferedStrangers);

        // Draws from the start of the list, and moves what was drawn to its end.
        static List<string> Deal(List<string> deck, int count)
        {
            var dealt = deck.Take(count).ToList();
            deck.RemoveRange(0, dealt.Count);
            deck.AddRange(dealt);
            return dealt;
        }
    }

    static List<T> Mixed<T>(Turn turn, IEnumerable<T> all)
    {
        var mixed = all.ToArray();
        turn.Random.Shuffle(mixed);
        return [.. mixed];
    }

    // ---- movement ----

    /// <summary>Moves the squad to a cell, and unlocks the cells after it. Returns all changed cells.</summary>
    public static List<LabyrinthCellDto> Enter(this LabyrinthRun run, LabyrinthPlace place) =>
        run.Change(other =>
            other.State switch
            {
                _ when other == place => CellState.Current,
                CellState.Current => CellState.Completed,
                _ when IsNextTo(place, other) => CellState.Available,
                CellState.Available or CellState.Selected => CellState.Locked,
                _ => other.State,
            }
        );

    static bool IsNextTo(LabyrinthPlace place, LabyrinthPlace other) =>
        other.Column == place.Column + 1 && Math.Abs(other.Row - place.Row) <= 1;

    /// <summary>Selects a cell, and locks the other paths. Returns all changed cells.</summary>
    public static List<LabyrinthCellDto> Choose(this LabyrinthRun run, LabyrinthPlace place) =>
        run.Change(other =>
            other.State switch
            {
                _ when other == place => CellState.Selected,
                CellState.Available => CellState.Locked,
                _ => other.State,
            }
        );

    static List<LabyrinthCellDto> Change(this LabyrinthRun run, Func<LabyrinthPlace, CellState> stateOf)
    {
        var changes = run
            .Places.Select(place => (Place: place, State: stateOf(place)))
            .Where(change => change.Place.State != change.State)
            .ToList();
        foreach (var (place, state) in changes)
            place.State = state;
        return changes.ConvertAll(change => new LabyrinthCellDto
        {
            Id = change.Place.Id,
            PosX = change.Place.Column,
            PosY = change.Place.Row,
            CellType = change.Place.Kind,
            State = change.State,
        });
    }
}
