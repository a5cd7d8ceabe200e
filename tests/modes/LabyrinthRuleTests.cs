/*
 * Checks the labyrinth rules by sending requests to an in-process server. The constructor stocks a
 * new guest and starts labyrinth_1, so a test begins on the first cell of its own run. SendRequest
 * plays the part of a client and turns a refusal into its error text, while RunTurn reads or
 * changes the account directly to set up special cases. Run returns a new copy at each reading, so
 * a test must read it again after a request to see the effect. WalkTo and WalkToEnd repeat
 * FindNextCell and VisitCell, which sends the requests that fit the cell's type and checks the new
 * position.
 */
namespace Korvo.Tests.Modes;

using Korvo.Const.Battle;
using Korvo.Game.Labyrinth;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Remote.RemoteEventName;

/// <summary>The server's rules for the labyrinth, without a client.</summary>
public sealed class LabyrinthRuleTests : IDisposable
{
    /// <summary>The number of columns of the first labyrinth.</summary>
    const int Columns = 15;

    readonly InProcessServer _server = new(content: BuiltContent.Game);
    /// <summary>
    /// Both RunTurn helpers act for this guest, so the whole test shares one account.
    /// </summary>
    readonly int _player;

    public LabyrinthRuleTests()
    {
        // xUnit creates a new instance of the class for each test, so no test sees the guest or
        // the run of another one.
        _player = _server.Game.GetOrCreateGuest("explorer");
        RunTurn(turn =>
        {
            // Steps cost food and healing costs blood, so both are stocked before a test walks or
            // heals.
            turn.GrantBeyondLimits(ItemType.COIN.Of("food", 500), ItemType.COIN.Of("blood", 10));
            // The second argument of Range is a count, so this gives camp_1_1 up to camp_1_11. The
            // last of them is also the mission published as won below.
            turn.Grant(Enumerable.Range(1, 11).Select(mission => ItemType.MISSION.Of($"camp_1_{mission}")));
            turn.Publish(new MissionWon("camp_1_11", ""));
        });
        // If the labyrinth cannot start, the constructor throws, and every test of the class fails
        // here rather than at a later and less clear point.
        Assert.Equal("ok", SendRequest(activation_labyrinth, new LabyrinthStartModel { LabyrinthId = "labyrinth_1" }));
    }

    public void Dispose() => _server.Dispose();

    void RunTurn(Action<Turn> act) => _server.Game.RunTurn(_player, act);

    T RunTurn<T>(Func<Turn, T> act) => _server.Game.RunTurn(_player, act);

    /// <summary>
    /// Returns the typed answer. A refusal is not caught here but thrown into the test, so use the
    /// overload below when a refusal is expected.
    /// </summary>
    T SendRequest<T>(RemoteEventName name, IRemoteData request)
        where T : RemoteModel => RunTurn(turn => turn.ExecuteRequest<T>(name, request));

    /// <summary>
    /// Record.Exception returns null if nothing was thrown, which becomes "ok". The cast lets no
    /// other exception pass for a refusal: a crash in a handler ends in an InvalidCastException and
    /// fails the test.
    /// </summary>
    string SendRequest(RemoteEventName name, IRemoteData request) =>
        Record.Exception(() => RunTurn(turn => turn.ExecuteRequest(name, request))) is { } refused
            ? ((Refusal)refused).Error
            : "ok";

    static MoveToLabyrynthCellModel CreateMoveRequest(LabyrinthRunCell cell) => new() { CellId = cell.Id };

    /// <summary>A copy of the current run.</summary>
    LabyrinthRun Run => RunTurn(turn => Json.Copy(turn.Account.Labyrinth));

    /// <summary>Finds a cell that the squad can enter now, of this type or of any.</summary>
    LabyrinthRunCell FindNextCell(LayrinthCellType? kind = null) =>
        Run.Places.Find(cell => cell.State == CellState.Available && (kind == null || cell.Kind == kind));

    /// <summary>
    /// Changes the account itself, so the next request already sees the new health. A value of 0
    /// means that the whole squad is dead.
    /// </summary>
    void SetHealth(int health) => RunTurn(turn => turn.Account.Labyrinth.Squad.ForEach(unit => unit.Health = health));

    /// <summary>Moves on until a cell of this type can be reached.</summary>
    LabyrinthRunCell WalkTo(LayrinthCellType kind)
    {
        while (true)
        {
            // The cell is returned without being entered, so the caller chooses the first request
            // to it.
            if (FindNextCell(kind) is { } found)
                return found;
            // Takes the first reachable cell in the order of Places. Behind the last cell there is
            // none, so VisitCell gets null and throws, which fails the test instead of looping
            // forever.
            VisitCell(FindNextCell());
        }
    }

    void WalkToEnd()
    {
        // A joined battle leaves no cell available, so this loop would stop early if VisitCell did
        // not also win the battles on the way.
        while (FindNextCell() is { } next)
            VisitCell(next);
    }

    /// <summary>
    /// Enters a cell and completes it. A chest takes one request, a tent takes two (select, then
    /// recruit), and a battle takes two requests and then a published victory.
    /// </summary>
    void VisitCell(LabyrinthRunCell cell)
    {
        var id = cell.Id;
        // Serves as the target in a resurrection cell. The other types ignore it.
        var leader = Run.Squad[0].Id;
        (RemoteEventName First, RemoteEventName? Then, IRemoteData Choice) = cell.Kind switch
        {
            LayrinthCellType.reward => (labyrinth_get_reward, null, null),
            LayrinthCellType.fountain => (labyrinth_fountain, null, null),
            LayrinthCellType.battle => (
                join_labyrinth_battle,
                try_battle_labyrinth_start,
                new TryBattleStartData { MissionId = id }
            ),
            LayrinthCellType.unit => (
                select_labyrinth_cell,
                labyrinth_add_unit,
                new AddLabyrinthUnitModel { CellId = id, UnitId = cell.Strangers[0] }
            ),
            LayrinthCellType.bounty => (
                select_labyrinth_cell,
                labyrinth_get_bounty,
                new AddLabyrinthBountyModel { CellId = id, BountyId = cell.Bounties[0] }
            ),
            LayrinthCellType.resurrection => (
                select_labyrinth_cell,
                labyrinth_resurrect_unit,
                new ResurrectLabyrinthModel { CellId = id, UnitUid = leader }
            ),
            _ => (labyrinth_move_to_cell, (RemoteEventName?)null, (IRemoteData)null),
        };
        // The first request carries just the cell's id, whatever the type. A choice, such as the
        // recruit or the bounty, goes with the second one.
        Assert.Equal("ok", SendRequest(First, CreateMoveRequest(cell)));
        // Then is null for chests, fountains and the default case, which are complete after one
        // request.
        if (Then is { } then)
            Assert.Equal("ok", SendRequest(then, Choice));
        // Nobody fights here: the result is simply published, and the empty dictionary reports no
        // hero's health.
        if (cell.Kind == LayrinthCellType.battle)
            EndBattle(cell, isWon: true, []);
        // The cell passed in is a copy from before the requests, so its State is out of date and
        // the places must be read again.
        var places = Run.Places;
        Assert.Equal(CellState.Current, places.Find(other => other.Id == cell.Id).State);
        // From row 3, for example, the squad may go on to rows 2, 3 and 4. After the last chest no
        // cell is available, and Assert.All accepts the empty list.
        Assert.All(
            places.Where(next => next.State == CellState.Available),
            next => Assert.InRange(next.Row - cell.Row, -1, 1)
        );
    }

    /// <summary>
    /// Publishes the end of a battle without a fight. The health maps unit ids to what the heroes
    /// have left. The event and the caller share the same result object, so the caller can read
    /// what the handlers entered, such as UnitHeal.
    /// </summary>
    BattleResultModel EndBattle(LabyrinthRunCell cell, bool isWon, Dictionary<string, int> health) =>
        RunTurn(turn =>
        {
            var result = new BattleResultModel
            {
                BattleType = BattleType.LABYRINTH,
                MissionId = cell.Id,
                Reward = [],
                UnitExps = [],
                UnitHeal = [],
            };
            // Names the whole squad as participants, including heroes who are already dead.
            turn.Publish(
                new BattleEnded(result, isWon, [.. turn.Account.Labyrinth.Squad.Select(unit => unit.Id)])
                {
                    Health = health,
                }
            );
            return result;
        });

    [Fact]
    public void Every_path_of_a_generated_labyrinth_leads_to_the_last_chest()
    {
        const int middleRow = 3;
        var tables = BuiltContent.Game.Tables.Labyrinth;
        foreach (var labyrinth in tables.Labyrinths)
            for (int seed = 0; seed < 100; seed++)
            {
                // The seeds 0 to 99 are the same in each test run, so a failure can be examined
                // again with its labyrinth and seed.
                var cells = new LabyrinthGenerator(tables, labyrinth, new(seed)).Generate();
                // It is enough to check single steps: if each cell has a neighbour one column on
                // and at most one row away, no path can end early. A cell at (4, 2) needs one at
                // (5, 1), (5, 2) or (5, 3).
                Assert.All(
                    cells.Where(cell => cell.X < labyrinth.Columns),
                    cell => Assert.Contains(cells, next => next.X == cell.X + 1 && Math.Abs(next.Y - cell.Y) <= 1)
                );
                // The order of the list matters as well: other tests take the first place for the
                // start and the last place for the final chest.
                Assert.Equal((1, middleRow), (cells[0].X, cells[0].Y));
                Assert.Equal(LayrinthCellType.start, cells[0].Kind.Type);
                // With a single cell in the last column, all paths must meet there.
                Assert.Single(cells, cell => cell.X == labyrinth.Columns);
                Assert.Equal((labyrinth.Columns, middleRow), (cells[^1].X, cells[^1].Y));
                Assert.Equal(LayrinthCellType.reward, cells[^1].Kind.Type);

                // Every labyrinth has at least one cell of each type.
                Assert.All(tables.Cells, kind => Assert.Contains(cells, cell => cell.Kind == kind));
            }
    }

    [Fact]
    public void A_squad_can_walk_from_the_start_to_the_last_chest()
    {
        // Must be read before the walk, because each step may cost food.
        long food = RunTurn(turn => turn.Account.CountItems("food"));
        WalkToEnd();

        var run = Run;
        var visitedCells = run.Places.FindAll(cell => cell.State is CellState.Completed or CellState.Current);
        // The walk begins in column 1 and ends in column 15. Fifteen visited cells, the start
        // included, therefore mean one cell per column, with no step back or sideways.
        Assert.Equal(Columns, visitedCells.Count);
        Assert.Equal(CellState.Current, run.Places[^1].State);
        Assert.Equal(Columns, run.Places[^1].Column);

        // The sum includes the start, where the squad already stood when the food was counted. The
        // amounts match only if the start is free and nothing found on the way adds food.
        long price = visitedCells.Sum(cell => cell.Price.Sum(part => part.Value));
        Assert.Equal(food - price, RunTurn(turn => turn.Account.CountItems("food")));
    }

    [Fact]
    public void Wounds_remain_after_a_battle_until_they_are_healed()
    {
        var battle = WalkTo(LayrinthCellType.battle);
        var squad = Run.Squad.ConvertAll(unit => unit.Id);
        // Joining is enough here, since EndBattle publishes a result without the start request.
        Assert.Equal("ok", SendRequest(join_labyrinth_battle, CreateMoveRequest(battle)));

        // After a lost battle, one hero is dead and one is hurt, and the squad has not moved.
        var lost = EndBattle(battle, isWon: false, new() { [squad[0]] = 0, [squad[1]] = 50 });
        Assert.Equal([0, 50], Run.Squad.Take(2).Select(unit => unit.Health));
        // The health before and after is equal for both heroes, so a defeat brings no recovery.
        Assert.Equal([(0, 0), (50, 50)], lost.UnitHeal.Take(2).Select(heal => (heal.HealthBefore, heal.HealthAfter)));

        // The next attempt is free.
        long food = RunTurn(turn => turn.Account.CountItems("food"));
        Assert.Equal("ok", SendRequest(join_labyrinth_battle, CreateMoveRequest(battle)));
        // The food was counted after the first attempt, so a second charge for the same cell would
        // show up here.
        Assert.Equal(food, RunTurn(turn => turn.Account.CountItems("food")));

        // After a victory, the living heroes recover a little.
        Assert.True(
            EndBattle(battle, isWon: true, new() { [squad[0]] = 0, [squad[1]] = 50 }).UnitHeal[1].HealthAfter > 50
        );
        // The recovery after a victory leaves out the dead, so the hero is still at 0 when the
        // blood is used on him.
        Assert.Equal(0, Run.Squad[0].Health);

        // Phoenix blood heals a hero completely, even a dead one.
        var healed = SendRequest<HealLabyrinthUnitResultModel>(
            labyrinth_heal_unit,
            new HealLabyrinthUnitModel { UnitUid = squad[0] }
        );
        Assert.Equal("blood", healed.SpentItems[0].TemplateId);
        Assert.Equal(1, (int)healed.SpentItems[0].Count);
        Assert.Equal(0, healed.Units[0].HealthBeforeHeal);
        Assert.Equal(Run.Squad[0].Health, healed.Units[0].HealthAfterHeal);
        Assert.True(Run.Squad[0].Health > 50);
        // He has full health now, so a second dose is refused.
        Assert.Equal(
            "error_labyrinth_unhurt",
            SendRequest(labyrinth_heal_unit, new HealLabyrinthUnitModel { UnitUid = squad[0] })
        );
    }

    [Fact]
    public void A_fountain_heals_only_living_heroes()
    {
        // Puts a fountain into the next cell.
        string next = FindNextCell().Id;
        // The changes must be made to turn.Account. Run returns a copy, and changes to that would
        // be lost.
        RunTurn(turn =>
        {
            // Changes just the type. The cell stays available, so the request below is a legal
            // step.
            turn.Account.Labyrinth.Places.Find(cell => cell.Id == next).Kind = LayrinthCellType.fountain;
            turn.Account.Labyrinth.Squad[0].Health = 0;
            turn.Account.Labyrinth.Squad[1].Health = 10;
        });
        Assert.Equal("ok", SendRequest(labyrinth_fountain, new MoveToLabyrynthCellModel { CellId = next }));
        Assert.Equal(0, Run.Squad[0].Health);
        Assert.True(Run.Squad[1].Health > 10);
    }

    [Fact]
    public void The_squad_can_move_only_to_reachable_cells()
    {
        string start = Run.Places[0].Id;
        Assert.Equal("error_labyrinth_cell", MoveTo(start)); // The squad is already there.

        // Makes all cells free, so that the squad could move to each of them without a battle.
        RunTurn(turn => turn.Account.Labyrinth.Places.ForEach(cell => cell.Kind = LayrinthCellType.free));
        string nextCell = FindNextCell().Id;
        string lastCell = Run.Places[^1].Id;

        // The cell under the squad, a distant cell and an unknown id get the same error. As all
        // cells are free now, their type cannot be the cause. The refusals leave the squad in
        // place, so nextCell can still be reached afterwards.
        Assert.Equal("error_labyrinth_cell", MoveTo(start));
        Assert.Equal("error_labyrinth_cell", MoveTo(lastCell));
        Assert.Equal("error_labyrinth_cell", MoveTo("nowhere"));
        Assert.Equal("ok", MoveTo(nextCell));

        string MoveTo(string cell) =>
            SendRequest(labyrinth_move_to_cell, new MoveToLabyrynthCellModel { CellId = cell });
    }

    [Theory]
    [InlineData(labyrinth_get_reward, LayrinthCellType.reward)]
    [InlineData(labyrinth_fountain, LayrinthCellType.fountain)]
    public void Distant_or_unknown_chests_and_fountains_cannot_be_used(RemoteEventName request, LayrinthCellType type)
    {
        // The last cell is a chest by default. Giving it the type that fits the request makes sure
        // that the distance, not a wrong type, causes the refusal.
        RunTurn(turn => turn.Account.Labyrinth.Places[^1].Kind = type);
        var lastCell = Run.Places[^1];
        Assert.Equal("error_labyrinth_cell", SendRequest(request, CreateMoveRequest(lastCell)));

        // An unknown id must end in a proper refusal. A null reference in the handler would fail
        // the cast in SendRequest.
        var unknownCell = new MoveToLabyrynthCellModel { CellId = "nowhere" };
        Assert.Equal("error_labyrinth_cell", SendRequest(request, unknownCell));
    }

    [Fact]
    public void A_battle_can_start_only_after_the_squad_has_joined_it()
    {
        var battle = WalkTo(LayrinthCellType.battle);
        var start = new TryBattleStartData { MissionId = battle.Id };
        // Standing next to the battle is not enough. The same request is accepted below, once the
        // squad has joined.
        Assert.Equal("error_labyrinth_cell", SendRequest(try_battle_labyrinth_start, start));

        Assert.Equal("ok", SendRequest(join_labyrinth_battle, CreateMoveRequest(battle)));
        Assert.Equal("ok", SendRequest(try_battle_labyrinth_start, start));
    }

    [Fact]
    public void Joining_a_battle_needs_a_living_hero_and_closes_all_other_paths()
    {
        var battle = WalkTo(LayrinthCellType.battle);
        // Must come after WalkTo, which may have to win other battles on the way and needs living
        // heroes to join them.
        SetHealth(0);
        Assert.Equal("error_labyrinth_fallen", SendRequest(join_labyrinth_battle, CreateMoveRequest(battle)));
        SetHealth(10);
        Assert.Equal("ok", SendRequest(join_labyrinth_battle, CreateMoveRequest(battle)));
        // As long as the battle has no result, no cell is available, not even its own.
        Assert.Null(FindNextCell());
    }

    [Fact]
    public void Only_recruits_on_offer_join_the_squad()
    {
        var tent = WalkTo(LayrinthCellType.unit);
        // The tent must be selected first; the choice of a recruit is a separate request, as in
        // VisitCell.
        Assert.Equal("ok", SendRequest(select_labyrinth_cell, CreateMoveRequest(tent)));

        string[] squad = GetHeroesInSquad();
        // Looks for a hero who is neither on offer nor in the squad, so that the missing offer is
        // the sole reason for the refusal.
        string notOffered = _server
            .Game.Content.Tables.Heroes.Find(hero => !tent.Strangers.Contains(hero.Id) && !squad.Contains(hero.Id))
            .Id;
        Assert.Equal("error_labyrinth_choice", Recruit(notOffered));
        Assert.Equal("error_labyrinth_choice", Recruit(squad[0])); // He has already joined.
        // The two refused choices have not used up the tent.
        Assert.Equal("ok", Recruit(tent.Strangers[0]));

        string Recruit(string hero) =>
            SendRequest(labyrinth_add_unit, new AddLabyrinthUnitModel { CellId = tent.Id, UnitId = hero });
    }

    [Fact]
    public void A_relic_strengthens_only_heroes_it_suits()
    {
        const string armourForWarriorsAndTanks = "bounty_bear";

        // Relics are in random places, so this creates one in the next cell. It offers a single bounty.
        var relic = FindNextCell();
        RunTurn(turn =>
        {
            var cell = turn.Account.Labyrinth.Places.Find(cell => cell.Id == relic.Id);
            cell.Kind = LayrinthCellType.bounty;
            cell.Bounties = [armourForWarriorsAndTanks];
        });
        Assert.Equal("ok", SendRequest(select_labyrinth_cell, CreateMoveRequest(relic)));
        // This bounty is not on offer. The refusal leaves the relic open for the valid choice
        // below.
        var other = new AddLabyrinthBountyModel { CellId = relic.Id, BountyId = "bounty_wolf" };
        Assert.Equal("error_labyrinth_choice", SendRequest(labyrinth_get_bounty, other));

        // Must be read before the bounty is taken, as it is the base for the comparison.
        var unitsBefore = RunTurn(turn => turn.GetSquad());
        var unitsAfter = SendRequest<AddBountyResultModel>(
            labyrinth_get_bounty,
            new AddLabyrinthBountyModel { CellId = relic.Id, BountyId = armourForWarriorsAndTanks }
        ).Units;
        // Zip pairs the units by position, so both lists must have the squad in the same order.
        foreach (var (before, after) in unitsBefore.Zip(unitsAfter))
        {
            bool isSuited = after.UnitRole.UnitClass is "warrior" or "tank";
            // Checks both directions: a warrior or tank must gain armour, and any other class must
            // not.
            Assert.Equal(isSuited, GetArmour(after) > GetArmour(before));
        }

        // The armour also counts in a battle.
        var warrior = unitsAfter.First(unit => unit.UnitRole.UnitClass == "warrior");
        // The fighter is built from the same unit data, so the two values must be exactly equal.
        Assert.Equal(GetArmour(warrior), _server.Game.Content.CreateFighter(warrior).Armour);

        static float GetArmour(LabyrinthCharacterDto unit) =>
            unit.CalculateParameters.Find(parameter => parameter.Id == "btl_armor").Value;
    }

    /// <summary>Starts a run in the largest labyrinth, which the player has not unlocked yet.</summary>
    void StartLargestLabyrinth()
    {
        // Runs the handler of the "labyrinth" command directly. It must come first, so that the
        // request below finds labyrinth_3 ready to start.
        RunTurn(turn => HandlerRegistry.Default.Commands["labyrinth"](turn, ["labyrinth_3"]));
        Assert.Equal("ok", SendRequest(activation_labyrinth, new LabyrinthStartModel { LabyrinthId = "labyrinth_3" }));
    }

    [Fact]
    public void Each_relic_offers_three_bounties_and_the_second_relic_none_of_the_first()
    {
        StartLargestLabyrinth();
        var relics = Run.Places.FindAll(place => place.Kind == LayrinthCellType.bounty);
        // Counts different ids, so a relic that offers the same bounty twice fails.
        Assert.All(relics, relic => Assert.Equal(3, relic.Bounties.Distinct().Count()));

        // There are too few bounties for a third relic without any repetition.
        Assert.Empty(relics[0].Bounties.Intersect(relics[1].Bounties));
    }

    /// <summary>
    /// Uses template ids, because the strangers in the tents and the table of heroes are compared
    /// by them.
    /// </summary>
    string[] GetHeroesInSquad() => [.. RunTurn(turn => turn.GetSquad()).Select(unit => unit.TemplateId)];

    /// <summary>The heroes in all tents. The other strangers are monsters, which sit in cages.</summary>
    string[] GetHeroesToRecruit() =>
        [
            .. Run
                .Places.Where(place => place.Kind == LayrinthCellType.unit && !place.IsCage)
                .SelectMany(place => place.Strangers),
        ];

    /// <summary>
    /// This is the length of one round of offers. The subtraction is right as long as the squad
    /// consists of different heroes from the table, without monsters.
    /// </summary>
    int CountHeroesOutsideSquad() => _server.Game.Content.Tables.Heroes.Count - GetHeroesInSquad().Length;

    /// <summary>Checks that every hero outside the squad is offered once before anybody is offered again.</summary>
    void AssertOfferedInRounds(string[] recruits) =>
        Assert.All(recruits.Chunk(CountHeroesOutsideSquad()), round => Assert.Distinct(round));

    [Fact]
    public void Recruits_are_different_heroes_who_are_not_in_the_squad_yet()
    {
        StartLargestLabyrinth();
        string[] recruits = GetHeroesToRecruit();
        // Without this check, an empty list would pass both checks below.
        Assert.NotEmpty(recruits);
        Assert.Empty(recruits.Intersect(GetHeroesInSquad()));
        AssertOfferedInRounds(recruits);
    }

    [Fact]
    public void A_hero_is_offered_again_only_after_all_others()
    {
        // Puts a tent with recruits into every cell, so that there are not enough heroes for all tents.
        RunTurn(turn =>
        {
            turn.Account.Labyrinth.Places.ForEach(cell => cell.Kind = LayrinthCellType.unit);
            // Must follow the change of types, since the offers depend on the type of each cell.
            turn.AssignCellOffers();
        });
        string[] recruits = GetHeroesToRecruit();
        // Makes sure that there is more than one round. Otherwise the test would not reach the
        // point where heroes are offered again.
        Assert.True(recruits.Length > CountHeroesOutsideSquad());
        // With 10 heroes outside the squad and 24 offers, for example, the rounds have 10, 10 and
        // 4 offers. Each must be free of repetition, but a hero may end one round and begin the
        // next.
        AssertOfferedInRounds(recruits);
    }

    [Fact]
    public void A_new_labyrinth_opens_15_minutes_after_the_old_one_ends()
    {
        string first = Run.Uid;
        var cell = FindNextCell();
        AdvanceTime(TimeSpan.FromDays(1)); // A run lasts a day.
        // The old run still exists during the pause, but it accepts no more steps.
        Assert.Equal("error_labyrinth_over", SendRequest(labyrinth_move_to_cell, CreateMoveRequest(cell)));

        AdvanceTime(TimeSpan.FromMinutes(14));
        Assert.Equal(first, Run.Uid);
        AdvanceTime(TimeSpan.FromMinutes(2));
        // Now 16 minutes have passed since the end, and at the check before it was 14. The change
        // therefore lies between the two, around the quarter of an hour.
        Assert.NotEqual(first, Run.Uid);
        // The new labyrinth is merely open; its run begins with a start request, as in the
        // constructor.
        Assert.False(Run.IsStarted);

        // After a long absence, the player finds a labyrinth that has just opened.
        AdvanceTime(TimeSpan.FromDays(20));
        var timeLeft = TimeSpan.FromSeconds(Run.FinishDate - RunTurn(turn => turn.UnixNow));
        // If labyrinths simply followed each other every 24 hours and 15 minutes, 20 days would
        // end about 19 hours into one, with less than 5 hours left. More than 23 hours prove that
        // this one opened at the return.
        Assert.True(timeLeft > TimeSpan.FromHours(23));

        // Sets the server's clock forward by hand and then lets it process the time that has
        // passed, so no test really waits.
        void AdvanceTime(TimeSpan time)
        {
            _server.Time.Now += time;
            _server.Step();
        }
    }
}
