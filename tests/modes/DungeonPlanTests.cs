namespace Korvo.Tests.Modes;

using Korvo.Game.Labyrinth;
using static Korvo.Game.Labyrinth.LayrinthCellType;

/// <summary>The pieces that form the labyrinth, calculated from its cells and a seed.</summary>
public sealed class DungeonPlanTests : SignedInFixture
{
    /// <summary>The rotation of a wall or a bank on this edge of its cell.</summary>
    const int WestEdge = 90,
        NorthEdge = 180,
        EastEdge = 270;

    LabyrinthFactory Factory => _pair.GetService<LabyrinthFactory>();

    /// <summary>Creates a plan. Each text is a row of cells, with "#" for rock and "." for a path.</summary>
    DungeonPlan CreatePlan(int seed, params string[] rows) => CreateThemedPlan("dungeon", seed, rows);

    DungeonPlan CreateThemedPlan(string theme, int seed, string[] rows)
    {
        var cells = new LabyrinthCell[rows.Length, rows[0].Length];
        for (int i = 0; i < rows.Length; i++)
        for (int j = 0; j < rows[i].Length; j++)
            cells[i, j] = Factory.CreateCell(
                new()
                {
                    PosX = j + 1,
                    PosY = i + 1,
                    TileSet = theme,
                    CellType = rows[i][j] == '#' ? empty : free,
                }
            );
        return new(cells, Factory, new(seed));
    }

    /// <summary>
    /// Describes each piece as "KIND X Y Z, ROTATION". The first cell is at 0 0 0, x grows to the east, and z to the
    /// north. The ground of the cave is at a y of -0.8.
    /// </summary>
    /// <param name="isGround">If true, describes the cave around the paths instead of the paths.</param>
    /// <summary>Each piece with its name, its position (x, y, z) and its rotation.</summary>
    static string[] Describe(DungeonPlan plan, bool isGround = false) =>
        [
            .. plan
                .Pieces.Where(piece => piece.IsGround == isGround)
                .Select(piece =>
                    FormattableString.Invariant(
                        $"{piece.Key.Split('_')[1]} {piece.Position.X + 100:0.#} {piece.Position.Y + 100:0.#} {piece.Position.Z + 100:0.#}, {piece.Rotation}"
                    )
                ),
        ];

    [Fact]
    public void A_single_cell_has_walls_and_footings_on_three_sides()
    {
        var pieces = Describe(CreatePlan(seed: 1, "."));
        Assert.StartsWith("cell 0 0 0, ", pieces[0]);
        Assert.Equal(
            [
                // On the floor. The south is open.
                $"wall 0 0 0, {NorthEdge}",
                $"wall 0 0 0, {WestEdge}",
                $"wall 0 0 0, {EastEdge}",
                // Below the floor, in the cells to the south, west and east, on the edge that they share with this one.
                $"footing 0 -0.8 -1, {NorthEdge}",
                $"footing -1 -0.8 0, {EastEdge}",
                $"footing 1 -0.8 0, {WestEdge}",
                // Two walls meet at a corner. In the south, a wall ends at a column.
                "corner 0 0 0, 90",
                "corner 0 0 0, 180",
                "column -0.5 0 -0.5, 0",
                "column 0.5 0 -0.5, 0",
            ],
            pieces.Skip(1)
        );
    }

    [Fact]
    public void A_hole_between_two_paths_has_a_floor_and_a_bank_in_the_north()
    {
        const string hole = "0 -0.8 -1"; // The position of "#", below the floor.
        var pieces = Describe(CreatePlan(seed: 1, "..", "#.", ".."));

        Assert.Equal(
            [$"bank {hole}, {NorthEdge}", $"hole {hole}, 0"],
            pieces.Where(piece => piece.StartsWith("bank") || piece.StartsWith("hole"))
        );
    }

    [Fact]
    public void A_hole_beside_the_open_cave_also_has_a_bank_in_the_east()
    {
        // The hole is in the middle of the first column. There are no paths in the second one.
        var pieces = Describe(CreatePlan(seed: 1, ".#", "##", ".#"));

        const string floorOfHole = "0 -0.8 -1";
        const string topOfHole = "0 0 -1"; // At the height of the paths.
        const string caveEastOfHole = "1 -0.8 -1";
        Assert.Equal(
            [
                $"bank {floorOfHole}, {NorthEdge}",
                // The eastern bank has two sides: one towards the hole, and one towards the cave.
                $"bank {topOfHole}, {EastEdge}",
                $"bank {caveEastOfHole}, {WestEdge}",
            ],
            pieces.Where(piece => piece.StartsWith("bank"))
        );
    }

    [Fact]
    public void The_exit_is_in_the_third_row_of_the_last_column()
    {
        var pieces = Describe(CreatePlan(seed: 1, "..", "..", ".."));
        Assert.Equal(["exit 1 0 -2, 270"], pieces.Where(piece => piece.StartsWith("exit")));

        var withoutThirdRow = Describe(CreatePlan(seed: 1, "..", ".."));
        Assert.DoesNotContain(withoutThirdRow, piece => piece.StartsWith("exit"));
    }

    [Fact]
    public void The_ground_of_the_larger_cave_is_visible_except_under_paths_and_holes()
    {
        const int rows = 3;
        const int columns = 2;
        const int caveRows = rows + DungeonPlan.ExtraCaveCells;
        const int caveColumns = columns + DungeonPlan.ExtraCaveCells;
        var plan = CreatePlan(seed: 1, "..", "#.", "..");
        Assert.Equal(caveRows, plan.SecondFloor.GetLength(0));
        Assert.Equal(caveColumns, plan.SecondFloor.GetLength(1));

        var ground = Describe(plan, isGround: true).Where(piece => piece.StartsWith("ground"));
        Assert.Equal(caveRows * caveColumns - rows * columns, ground.Count());
    }

    [Fact]
    public void The_same_seed_gives_the_same_dungeon_and_another_seed_another()
    {
        string[] cells = ["#..#....", "........", "..#.#...", "#.......", "##...#.."];
        var plan = CreatePlan(seed: 7, cells);
        var samePlan = CreatePlan(seed: 7, cells);
        Assert.Equal(Describe(plan), Describe(samePlan));
        Assert.Equal(Describe(plan, isGround: true), Describe(samePlan, isGround: true));
        Assert.NotEqual(Describe(plan), Describe(CreatePlan(seed: 8, cells)));
    }

    /// <summary>
    /// Columns stand where the corners of cells meet: at 4 x 5 points for these 3 x 4 cells. Only the four points on the
    /// east edge and the two western corners do not depend on chance. They have four columns in all.
    /// </summary>
    [Fact]
    public void Random_columns_appear_with_a_chance_of_60_percent()
    {
        const int certainColumns = 4;
        const int randomColumns = 4 * 5 - 4 - 2;
        var counts = Enumerable
            .Range(0, 60)
            .Select(seed =>
                Describe(CreatePlan(seed, "....", "....", "....")).Count(piece => piece.StartsWith("column"))
            );
        Assert.InRange(counts.Average(), certainColumns + 0.5 * randomColumns, certainColumns + 0.7 * randomColumns);
    }

    [Fact]
    public void A_dungeon_with_an_unknown_theme_has_no_pieces() =>
        Assert.Empty(CreateThemedPlan("a theme that nobody knows", 7, [".."]).Pieces);

    /// <summary>Devices save the seed of their dungeon, so these numbers must never change.</summary>
    [Fact]
    public void The_random_numbers_of_a_seed_never_change()
    {
        var random = new SeededRandom(2026);
        Assert.Equal([857, 471, 667], Enumerable.Range(0, 3).Select(_ => random.Next(1000)));
        Assert.Equal(0, random.Next(0));
    }

    [Fact]
    public void Dungeon_pieces_are_chosen_by_their_weight()
    {
        var set = new TileSet
        {
            SetObjects = [new() { Weight = 1, Piece = new("rare") }, new() { Weight = 3, Piece = new("usual") }],
        };
        SeededRandom random = new(5);
        SeededRandom sameRandom = new(5);
        for (int i = 0; i < 200; i++)
        {
            bool isInFirstQuarter = (float)sameRandom.NextDouble() <= 0.25f;
            Assert.Equal(isInFirstQuarter ? "rare" : "usual", set.GetAsset(random));
        }

        // An empty set takes a random number, too. Otherwise, all pieces after it would change.
        Assert.Equal("", new TileSet().GetAsset(random));
        sameRandom.NextDouble();
        Assert.Equal(sameRandom.NextDouble(), random.NextDouble());

        // Without any weights, the first piece is used.
        Assert.Equal(
            "first",
            new TileSet { SetObjects = [new() { Piece = new("first") }, new() { Piece = new("second") }] }.GetAsset(
                random
            )
        );
    }

    [Theory]
    [
        InlineData(battle, BattleDifficult.normal, 4, CellState.Locked, true),
        InlineData(battle, BattleDifficult.hard, 5, CellState.Locked, false)
    ]
    [
        InlineData(battle, BattleDifficult.boss, 9, CellState.Locked, true),
        InlineData(battle, BattleDifficult.normal, 1, CellState.Locked, false)
    ]
    [
        InlineData(battle, BattleDifficult.normal, 1, CellState.Available, true),
        InlineData(reward, BattleDifficult.normal, 9, CellState.Locked, true)
    ]
    [
        InlineData(reward, BattleDifficult.normal, 1, CellState.Selected, true),
        InlineData(reward, BattleDifficult.normal, 0, CellState.Available, false)
    ]
    public void Cell_markers_are_visible_at_the_right_distance_ahead(
        LayrinthCellType type,
        BattleDifficult difficulty,
        int ahead,
        CellState state,
        bool isSeen
    )
    {
        var cell = Factory.CreateCell(
            new()
            {
                CellType = type,
                State = state,
                Mission = new() { Enemies = [], BattleDifficult = difficulty },
            }
        );
        cell.DifferenceBetweenCurrent = ahead;
        Assert.Equal(isSeen, cell.IsTypeMarkerVisible());
    }

    [Fact]
    public void Every_cell_type_has_its_own_marker_and_description()
    {
        var tent = new LabyrinthCellDto { CellType = unit };
        var cage = new LabyrinthCellDto { CellType = unit, IsCage = true };
        LabyrinthCellDto[] kinds =
        [
            new() { CellType = free },
            new() { CellType = reward },
            new() { CellType = bounty },
            tent,
            cage,
            new() { CellType = resurrection },
            new() { CellType = fountain },
            .. Enum.GetValues<BattleDifficult>()
                .Select(difficulty => new LabyrinthCellDto
                {
                    CellType = battle,
                    Mission = new() { Enemies = [], BattleDifficult = difficulty },
                }),
        ];
        var cells = Array.ConvertAll(kinds, Factory.CreateCell);
        Func<LabyrinthCell, string>[] descriptions =
        [
            cell => cell.GetCellTypeMarkerSprite(),
            cell => cell.TooltipIcon,
            cell => cell.TooltopDescription,
            cell => cell.NotActiveTooltipDescription,
        ];
        foreach (Func<LabyrinthCell, string> getText in descriptions)
            Assert.Equal(cells.Length, cells.Select(getText).Where(text => text != "").Distinct().Count());

        // The start has no marker, for which this text stands.
        Assert.Equal("CellTypeMarkerSprite", Factory.CreateCell(new() { CellType = start }).GetCellTypeMarkerSprite());

        // A cage has no effect of its own.
        Assert.Equal(
            Factory.CreateCell(tent).GetIntractableFxContentKey(),
            Factory.CreateCell(cage).GetIntractableFxContentKey()
        );
    }
}
