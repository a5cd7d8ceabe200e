/*
 * Checks the client's model of a labyrinth run by feeding hand-built server data to the controller
 * of a signed-in client. UpdateRun is the way in for every test: it turns a short text into a full
 * update, passes it to the controller and returns the run that the controller then holds. The
 * tests read progress, cells, countdown, units and bounties from that run. Successive updates in a
 * test act on the same controller, so their order matters. xUnit creates a new instance for each
 * test, so no run carries over to the next.
 */
namespace Korvo.Tests.Modes;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Labyrinth;
using Korvo.Settings.Content;

/// <summary>How the client's models represent the server's data about a run.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class LabyrinthModelTests : IDisposable
{
    readonly ClientServerPair _pair = new ClientServerPair().SignIn();
    readonly LabyrinthController _controller;

    /// <summary>
    /// Field initializers run before this body, so the pair is already signed in when the
    /// controller is requested.
    /// </summary>
    public LabyrinthModelTests() => _controller = _pair.GetService<LabyrinthController>();

    public void Dispose() => _pair.Dispose();

    /// <summary>
    /// Read from the controller each time, because an update can replace the run object. A
    /// reference kept from before such an update would still show the old run.
    /// </summary>
    LabyrinthEntity Run => _controller.LabyrinthEntity;

    /// <param name="cells">"COLUMN ROW TYPE STATE", separated by commas.</param>
    /// <param name="bounty">The bounty that every relic offers.</param>
    LabyrinthEntity UpdateRun(
        string cells,
        string uid = "run",
        bool isStarted = true,
        int seconds = 600,
        List<LabyrinthCharacterDto> squad = null,
        string bounty = null
    )
    {
        // "2 1 fountain Available" becomes a cell with the id "2-1" in column 2 of row 1, both
        // counted from 1. The separators must match exactly: a comma with one space between cells,
        // one space between parts. The counts of 99 fit none of the grids used here, so a model
        // that relied on them would fail the grid test. The bounty goes to each cell whatever its
        // type, and without one the list stays null instead of empty.
        _controller.UpdateData(
            new()
            {
                Uid = uid,
                Id = "labyrinth",
                IsStarted = isStarted,
                RowCount = 99,
                ColumnCount = 99,
                UsedCharacters = squad ?? [],
                HealCost = [],
                FinishDate = Clock.WallClock.GetUtcNow().ToUnixTimeSeconds() + seconds,
                Cells =
                [
                    .. cells
                        .Split(", ")
                        .Select(text => text.Split(' '))
                        .Select(parts => new LabyrinthCellDto
                        {
                            Id = $"{parts[0]}-{parts[1]}",
                            PosX = int.Parse(parts[0]),
                            PosY = int.Parse(parts[1]),
                            CellType = Enum.Parse<LayrinthCellType>(parts[2]),
                            State = Enum.Parse<CellState>(parts[3]),
                            Bounties = bounty == null ? null : [new() { TemplateId = bounty }],
                        }),
                ],
            }
        );
        return Run;
    }

    /// <summary>
    /// The "hp" parameter sets the full health to 100, so a health of 25 means a quarter. The
    /// template decides whether the unit counts as a hero.
    /// </summary>
    static LabyrinthCharacterDto CreateUnit(
        string id,
        int number,
        int health,
        int power = 1,
        string template = "hero_5"
    ) =>
        new()
        {
            Id = id,
            UnitNumber = number,
            CurrentHealth = health,
            GearScore = power,
            TemplateId = template,
            VisualId = "toadstool",
            CalculateParameters = [new() { Id = "hp", Value = 100 }],
        };

    /// <summary>
    /// Progress is the number of steps taken, divided by the steps from the first column to the
    /// last. Column 3 of 5 gives 2 / 4 = 50 percent, and column 2 of 9 gives 1 / 8 = 12.5, rounded
    /// to 12. A single column would mean 0 / 0, but must count as 100.
    /// </summary>
    [Theory]
    [InlineData(1, 5, 0)]
    [InlineData(3, 5, 50)]
    [InlineData(5, 5, 100)]
    [InlineData(2, 9, 12)] // 12.5 and 37.5 are rounded to even numbers
    [InlineData(4, 9, 38)]
    [InlineData(1, 1, 100)]
    public void Labyrinth_progress_is_measured_in_columns(int squadColumn, int columns, int percent)
    {
        // In the last column, the squad is at the final chest.
        string cells =
            squadColumn == columns
                ? $"{columns} 3 reward Current"
                : $"{squadColumn} 1 free Current, {columns} 3 reward Locked";
        // The locked reward is there to set the width of the grid. The columns between it and the
        // squad are not sent at all.
        var run = UpdateRun(cells);
        Assert.Equal(percent, run.CompletePercent);
        Assert.Equal(percent == 100, run.IsCompleted);
    }

    [Fact]
    public void The_grid_fits_its_cells_and_fills_gaps_with_empty_ones()
    {
        // Each cell begins with its column and its row.
        const int columns = 2,
            rows = 3,
            givenCells = 3;
        var run = UpdateRun("1 1 start Current, 2 1 fountain Available, 2 3 reward Locked");

        // The first index of the grid is the row, whereas the ids begin with the column.
        Assert.Equal(rows, run.LabyrinthCells.GetLength(0));
        Assert.Equal(columns, run.LabyrinthCells.GetLength(1));
        Assert.Equal(
            rows * columns - givenCells,
            run.LabyrinthCells.Cast<LabyrinthCell>().Count(cell => cell is EmptyLabyrinthCell)
        );
        // The cells that fill the gaps are missing from this list, too.
        Assert.Equal(["2-1", "2-3"], run.LabyrinthCellsList.Select(cell => cell.Id)); // Without the start.
        // The cell is two rows away as well, but only 2 - 1 = 1 column counts.
        Assert.Equal(1, run.GetCell("2-3").DifferenceBetweenCurrent); // In columns.
        Assert.Equal(0, run.GetCurrentCell().DifferenceBetweenCurrent);
    }

    [Fact]
    public void Status_updates_of_cells_outside_the_grid_are_ignored()
    {
        var run = UpdateRun("1 1 start Current, 2 1 fountain Available");
        run.UpdateCellStatuses([
            // Outside the grid.
            new()
            {
                // This entry comes first and also claims to be the current cell. The two after it
                // must still take effect, so it may neither stop the update nor win.
                PosX = 9,
                PosY = 9,
                State = CellState.Current,
            },
            // The squad moves to the fountain.
            new()
            {
                PosX = 1,
                PosY = 1,
                State = CellState.Completed,
            },
            new()
            {
                PosX = 2,
                PosY = 1,
                State = CellState.Current,
            },
        ]);
        Assert.Equal("2-1", run.GetCurrentCell().Id);
    }

    [Fact]
    public void A_run_keeps_its_object_from_start_to_end()
    {
        var waitingRun = UpdateRun("1 1 start Current", isStarted: false);
        var startedRun = UpdateRun("1 1 start Current, 2 1 free Available");
        // The uid is the same in both updates, so it is the start of the run that brings a new
        // object.
        Assert.NotSame(waitingRun, startedRun);
        // Once the run has started, an update with the same uid changes the existing object, which
        // therefore still knows the cell that the squad has left.
        Assert.Same(startedRun, UpdateRun("1 1 start Completed, 2 1 free Current"));
        Assert.Equal("1-1", startedRun.PreviousCell.Id);
        Assert.NotSame(startedRun, UpdateRun("1 1 start Current", uid: "next"));
    }

    [Fact]
    public void Disabling_the_labyrinth_removes_the_run()
    {
        // There must be a run first, or the checks below would hold without anything being
        // removed.
        UpdateRun("1 1 start Current");
        _controller.UpdateData(new() { IsLabyrinthDisabled = true });
        Assert.False(_controller.IsLabyrinthExist);
        Assert.Equal(0, _controller.LabyrinthSecondsLeft);
    }

    [Fact]
    public void After_a_run_the_countdown_to_the_next_labyrinth_starts()
    {
        const int secondsBetweenRuns = 15 * 60;
        int updates = 0;
        UpdateRun("1 1 start Current", seconds: 30);
        // Subscribed after the first update, so that only events during the wait are counted.
        _controller.OnLabyrinthUpdated += _ => updates++;
        Assert.InRange(Run.FakeSecondsLeft, 29, 30);

        // Now, this is the time until the next run.
        _pair.Wait(32);
        // The run ended after 30 seconds, so about 2 of the 900 seconds until the next one have
        // passed. The range leaves room for slow steps.
        Assert.True(Run.IsLabyrinthEnded);
        Assert.NotEqual(0, updates);
        Assert.InRange(Run.FakeSecondsLeft, secondsBetweenRuns - 10, secondsBetweenRuns);

        // Longer than the whole countdown, which must stop at 0 instead of turning negative.
        _pair.Wait(TimeSpan.FromMinutes(20));
        Assert.Equal(0, Run.FakeSecondsLeft);
    }

    [Fact]
    public void The_strongest_hero_leads_the_squad_until_the_run_ends()
    {
        UpdateRun(
            "1 1 start Current",
            squad:
            [
                CreateUnit("a", 0, health: 100, power: 5),
                CreateUnit("b", 1, health: 100, power: 9),
                CreateUnit("c", 2, health: 100, power: 50, template: "imp"), // Not a hero.
            ]
        );
        Assert.Equal("b", Run.GetMainHeroUnit().Id);

        // A stronger hero who joins later does not replace the leader.
        UpdateRun("1 1 start Current", squad: [CreateUnit("d", 3, health: 100, power: 99)]);
        Assert.Equal("b", Run.GetMainHeroUnit().Id);
        // The second update lists only "d", so units are added to the known ones and do not
        // replace them.
        Assert.Equal(4, Run.PlayerUnits.Count);

        // In the next run, "b" is weaker than "a".
        UpdateRun(
            "1 1 start Current",
            uid: "next",
            squad: [CreateUnit("a", 0, health: 100, power: 5), CreateUnit("b", 1, health: 100, power: 4)]
        );
        Assert.Equal("a", Run.GetMainHeroUnit().Id);
    }

    void StartRun(params List<LabyrinthCharacterDto> squad) => UpdateRun("1 1 start Current", squad: squad);

    /// <summary>Creates a hero who has just been healed. The player has not seen this yet.</summary>
    static LabyrinthCharacterDto CreateHealedUnit(string id, int number, int healthBefore, int healthAfter)
    {
        // The current health is already the new one, as the healing is over for the server. Only
        // the two fields below tell the client what to animate.
        var unit = CreateUnit(id, number, healthAfter);
        unit.HealthBeforeHeal = healthBefore;
        unit.HealthAfterHeal = healthAfter;
        return unit;
    }

    [Fact]
    public void A_unit_whose_model_lacks_a_part_keeps_its_name_but_not_its_portrait_preset()
    {
        // CreateUnit gives each unit this visual id, so a change to this entry affects the hero
        // below.
        _pair.GetService<SpecialReactiveProperty<ClientConfigs>>().Value.Units.TryGetUnit("toadstool", out var look);
        look.ModelParts.Add("lost");
        StartRun(CreateUnit("a", 0, health: 100));
        // The model is complete again before the checks, so the empty preset has to come from the
        // time when the run was updated.
        look.ModelParts.Remove("lost");
        Assert.Equal(look.Name.Translate(), Run.PlayerUnits[0].LocalizedName);
        Assert.Equal("", Run.PlayerUnits[0].AvatarData.PhotoPresetId);
    }

    [Fact]
    public void The_most_wounded_heroes_are_listed_first()
    {
        // The expected order follows the health values 0, 10, 20 and 60. With its new health of
        // 80, "healed" would come last. "well" has full health and is left out.
        StartRun(
            CreateUnit("well", 0, health: 100),
            CreateUnit("hurt", 1, health: 60),
            CreateUnit("dead", 2, health: 0),
            CreateUnit("worse", 3, health: 20),
            CreateHealedUnit("healed", 4, healthBefore: 10, healthAfter: 80)
        );

        // The old health of the healed hero counts until the player has seen the healing.
        Assert.Equal(["dead", "healed", "worse", "hurt"], Run.UnitsForResurrect.Select(unit => unit.Id));
    }

    [Fact]
    public void The_health_bar_shows_the_old_health_until_the_healing_has_been_shown()
    {
        const float maxHealth = 100;
        StartRun(CreateHealedUnit("healed", 0, healthBefore: 10, healthAfter: 80));
        Assert.True(Run.TryGetUnit("healed", out var unit));
        // The model gives health as a share of the maximum, here 0.1, but the healed amount below
        // in points.
        Assert.Equal(10 / maxHealth, unit.CurrentHealh);
        Assert.Equal(80 - 10, unit.HealValue);

        // Marks the healing as seen. From here on, the new health counts.
        unit.ResetHealthAnimation();
        Assert.Equal(80 / maxHealth, unit.CurrentHealh);
    }

    [Fact]
    public void Wounds_make_the_squad_weaker()
    {
        // The shares are 300 * 1, 200 * 0.5 and 500 * 0, which makes 400. A dead hero adds
        // nothing, however strong.
        UpdateRun(
            "1 1 start Current",
            squad:
            [
                CreateUnit("well", 0, health: 100, power: 300),
                CreateUnit("hurt", 1, health: 25, power: 200),
                CreateUnit("dead", 2, health: 0, power: 500),
            ]
        );
        // The power falls with the square root of the health: a quarter of the health leaves half of the power.
        Assert.Equal(300 + 200 / 2, Run.SquadPower);
    }

    [Theory]
    [InlineData("bounty_oak")]
    [InlineData(null)] // A relic without any bounties does not get one later.
    public void A_status_update_does_not_change_the_bounties_that_a_relic_offers(string bounty)
    {
        UpdateRun("1 1 start Current, 2 1 bounty Available", bounty: bounty);

        // The server chooses the bounties when the run begins. After that, only the state of a cell can change.
        Run.UpdateCellStatuses([
            new()
            {
                // The update has no id, so the position alone selects the relic.
                PosX = 2,
                PosY = 1,
                State = CellState.Selected,
                Bounties = [new() { TemplateId = "bounty_wolf" }],
            },
        ]);

        var relic = (RelicLabyrinthCell)Run.GetCell("2-1");
        // Proves that the update reached the relic. Otherwise, unchanged bounties would say
        // nothing.
        Assert.Equal(CellState.Selected, relic.CellState);
        // A relic that was sent without a list has an empty one in the model, not null.
        string[] expected = bounty == null ? [] : [bounty];
        Assert.Equal(expected, relic.Bounties.Select(offered => offered.TemplateId));
    }
}
