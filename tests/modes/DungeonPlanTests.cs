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
    public void A_single_cell_has_no_wall_in_the_south_and_no_footing_in_the_north()
    {
        var pieces = Describe(CreatePlan(seed: 1, "."));
        Assert.StartsWith("cell 0 0 0, ", pieces[0]);
        Assert.Equal(
            [
                // On the floor.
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
        var pieces = Describe(CreatePlan(seed: 1, "..", "#.", ".."));

        const string positionOfHole = "0 -0.8 -1"; // Below the paths.
        string bank = $"bank {positionOfHole}, {NorthEdge}";
        string floor = $"hole {positionOfHole}, 0";
        Assert.Equal([bank, floor], pieces.Where(piece => piece.StartsWith("bank") || piece.StartsWith("hole")));
    }

    [Fact]
    public void A_hole_beside_the_open_cave_also_has_banks_in_the_east()
    {
        // The hole is in the middle of the first column. The second column is open cave.
        var pieces = Describe(CreatePlan(seed: 1, ".#", "##", ".#"));

        // The z of the first two rows.
        const int path = 0;
        const int hole = -1;

        // The wall of the path stands on a footing, which belongs to the next column.
        Assert.Contains($"wall 0 0 {path}, {EastEdge}", pieces);
        Assert.Contains($"footing 1 -0.8 {path}, {WestEdge}", pieces);

        // At the hole, there are banks in the same places, besides the usual one in the north.
        Assert.Equal(
            [$"bank 0 -0.8 {hole}, {NorthEdge}", $"bank 0 0 {hole}, {EastEdge}", $"bank 1 -0.8 {hole}, {WestEdge}"],
            pieces.Where(piece => piece.StartsWith("bank"))
        );
    }

    [Fact]
    public void The_exit_is_in_the_third_row_of_the_last_column()
    {
        var pieces = Describe(CreatePlan(seed: 1, "..", "#.", ".."));
        const int x = 1; // The second of two columns.
        const int z = -2; // The third row. Each row is one step further south, towards -z.
        Assert.Equal([$"exit {x} 0 {z}, {EastEdge}"], pieces.Where(piece => piece.StartsWith("exit")));

        var withoutThirdRow = Describe(CreatePlan(seed: 1, "..", ".."));
        Assert.DoesNotContain(withoutThirdRow, piece => piece.StartsWith("exit"));
    }

    [Fact]
    public void The_ground_of_the_cave_surrounds_the_paths_and_holes()
    {
        // Five cells with a path, and a hole between them.
        const int rows = 3;
        const int columns = 2;
        var plan = CreatePlan(seed: 1, "..", "#.", "..");

        // The cave is larger than the labyrinth by this number of cells on each side.
        const int border = DungeonPlan.ExtraCaveCells / 2;
        Assert.Equal(border + rows + border, plan.SecondFloor.GetLength(0));
        Assert.Equal(border + columns + border, plan.SecondFloor.GetLength(1));

        var expected = new List<string>();
        for (int row = -border; row < rows + border; row++)
        for (int column = -border; column < columns + border; column++)
        {
            bool isPathOrHole = row is >= 0 and < rows && column is >= 0 and < columns;
            if (!isPathOrHole)
                expected.Add($"ground {column} -0.8 {-row}");
        }

        // The cave also has columns and corners. The rotation of the ground is random.
        var ground = Describe(plan, isGround: true).Where(piece => piece.StartsWith("ground"));
        Assert.Equal(expected, ground.Select(piece => piece.Split(',')[0]));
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

    /// <summary>Creates plans of 3 x 4 cells with different seeds, and returns the columns of each plan.</summary>
    string[][] CreateColumnsOfPlans(int plans) =>
        [
            .. Enumerable
                .Range(0, plans)
                .Select(seed => Describe(CreatePlan(seed, "....", "....", "....")))
                .Select(pieces => pieces.Where(piece => piece.StartsWith("column")).ToArray()),
        ];

    [Fact]
    public void Random_columns_appear_with_a_chance_of_60_percent()
    {
        const int plans = 60;
        var plansWithColumn = CreateColumnsOfPlans(plans).SelectMany(columns => columns).CountBy(column => column);

        // Some columns are in every plan, so they are not random.
        var randomColumns = plansWithColumn.Where(column => column.Value < plans).ToArray();

        // Cells meet at 4 x 5 points. All but the four on the east edge and the two western corners are left to chance.
        Assert.Equal(4 * 5 - 4 - 2, randomColumns.Length);
        Assert.InRange(randomColumns.Average(column => (double)column.Value / plans), 0.5, 0.7);
    }

    [Fact]
    public void The_columns_on_the_east_edge_and_in_the_south_west_corner_are_the_same_for_every_seed()
    {
        const string eastEdge = "column 3.5 "; // The last of four cells is at an x of 3, and ends half a cell further.
        const string southWestCorner = "column -0.5 0 -2.5, 0";
        string[] expected =
        [
            $"{eastEdge}0 -1.5, 0",
            southWestCorner,
            // The south-east corner has two columns in the same place.
            $"{eastEdge}0 -2.5, 0",
            $"{eastEdge}0 -2.5, 0",
        ];
        Assert.All(
            CreateColumnsOfPlans(60),
            columns =>
                Assert.Equal(
                    expected,
                    columns.Where(column => column.StartsWith(eastEdge) || column == southWestCorner)
                )
        );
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
