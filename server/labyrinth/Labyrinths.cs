namespace Korvo.LocalServer;

/// <summary>
/// Opens a labyrinth for each player who has come far enough, and a new one a little after its time has run out.
/// </summary>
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

    /// <summary>The cells that nobody can enter. The client needs them too, to show what they look like.</summary>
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

    /// <summary>The last set is for the last chest, the others share the way there.</summary>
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

    // ---- its time ----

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

    /// <summary>The client counts on to the next one once it has heard of the end.</summary>
    [TimerHandler("labyrinth closes")]
    static void Close(Turn turn)
    {
        turn.Schedule(DateTimeOffset.FromUnixTimeSeconds(turn.Account.Labyrinth.FinishDate) + Rest, Open);
        turn.Refresh(RemoteEventName.labyrinth_update);
    }

    /// <summary>
    /// "!adm labyrinth" opens a new one at once, "!adm labyrinth labyrinth_3" a certain one.
    /// For who has not come so far, the mission before the first of them counts as won.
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

    // ---- what is in it ----

    static void Open(Turn turn, LabyrinthTemplate template)
    {
        var run = turn.Account.Labyrinth;
        run.Uid = turn.Account.NewUid();
        run.Template = template.Id;
        run.IsStarted = false;
        run.Squad = [];
        run.Bounties = [];
        // After a long absence the time of a new labyrinth begins now, or it would be over before the player could
        // enter it.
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
    /// Says what relics, tents and cages offer, once and for all, when the squad goes in: what suits somebody of it, and
    /// heroes who are not with it. Nothing is offered again before all else was.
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
        // Nobody should meet his own heroes as long as there are others.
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

        // What was dealt goes below the rest.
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

    // ---- the squad's way ----

    /// <summary>The squad has done what it came for, and looks ahead. Returns the cells that have changed.</summary>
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

    /// <summary>The squad has made its choice, and the other ways are closed.</summary>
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
