/*
 * Checks the geometry and rules of the battle grid without a running game, and at the end the
 * parser for its props. CreateGrid fills a WorldGrid through UpdateGrid before any query, and the
 * tests then convert cells to world positions and back or ask what a cell allows.
 * CreateMirroredGrid lays the second team's grid over the same ground, so that both can be
 * compared. Each test builds its own grids and shares only constants.
 */
namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.WorldSpace;
using Korvo.Protocol;

public sealed class GridTests
{
    /// <summary>The distance between neighbouring cells: their size and a gap of a tenth.</summary>
    const float Step = 1.1f;

    static readonly Vector3 FirstCell = new(10, 0, 20);

    /// <summary>A grid of 4 × 4 cells. It has a rock at 1, 0 and a hole at 2, 0.</summary>
    static WorldGrid CreateGrid() => CreateGrid(BattleTeamEnum.TEAM_ONE, FirstCell);

    static WorldGrid CreateGrid(BattleTeamEnum team, Vector3 firstCell)
    {
        var grid = new WorldGrid();
        // The outer index of the map is the column and the inner one the row: the 1 that opens the
        // second list is the rock at 1, 0.
        grid.UpdateGrid(
            firstCell,
            new(
                new()
                {
                    CellSize = 1,
                    Team = team,
                    Map =
                    [
                        [0, 0, 0, 0],
                        [1, 0, 0, 0],
                        [4, 0, 0, 0],
                        [3, 0, 0, 0],
                    ],
                    // Only the first position is inside the map.
                    SpawnPositions = [new(0, 1), new(4, 0), new(0, 4), new(-1, 2), new(2, -1)],
                }
            )
        );
        return grid;
    }

    /// <summary>The same grid for the second team. Its first column is where the first team has the last one.</summary>
    static WorldGrid CreateMirroredGrid() =>
        CreateGrid(BattleTeamEnum.TEAM_TWO, CreateGrid().GetCellWorldPosition(new GridPosition(3, 0)));

    /// <summary>
    /// Positions are sums of floats such as 1.1, so they are compared by distance and not for
    /// equality.
    /// </summary>
    static void CheckPosition(Vector3 expected, Vector3 actual) =>
        Assert.InRange(Vector3.Distance(expected, actual), 0, 0.001f);

    [Fact]
    public void Columns_and_rows_follow_each_other_at_the_same_distance()
    {
        var position = CreateGrid().GetCellWorldPosition(new GridPosition(2, 3));
        // Positions fall as column and row rise: cell 2, 3 is at x = 10 - 2.2 = 7.8 and z = 20 -
        // 3.3 = 16.7.
        CheckPosition(FirstCell - new Vector3(2 * Step, 0, 3 * Step), position);
    }

    [Fact]
    public void The_second_team_counts_the_columns_from_the_other_side()
    {
        var grid = CreateGrid();
        var mirroredGrid = CreateMirroredGrid();
        for (int column = 0; column <= 3; column++)
        {
            // For the first team, column 0 is at x = 10. The second team's columns start at x =
            // 6.7 and rise, so there the same place is column 3.
            var position = grid.GetCellWorldPosition(new GridPosition(column, 3));
            var mirroredPosition = mirroredGrid.GetCellWorldPosition(new GridPosition(3 - column, 3));
            CheckPosition(position, mirroredPosition);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_point_near_the_corner_of_a_cell_still_belongs_to_it(bool isMirrored)
    {
        var grid = isMirrored ? CreateMirroredGrid() : CreateGrid();
        // This is 0.5225 on each axis: beyond the cell's own edge at 0.5, but short of the middle
        // of the gap at 0.55. A point in the gap thus belongs to the nearer cell, and its height
        // must not matter.
        var almostAtCorner = new Vector3(0.95f * Step / 2);
        Assert.All(
            WorldGrid.AllCells(grid.GridSize),
            cell => Assert.Equal(cell, grid.GetCellPosition(grid.GetCellAt(cell).WorldPosition + almostAtCorner))
        );
    }

    /// <summary>The cells are written as "x,y". Each column is listed from its last row to its first.</summary>
    [Theory]
    [InlineData(1, 1, 1, "0,1 1,2 1,1 1,0 2,1")]
    [InlineData(1, 1, 1.5f, "0,2 0,1 0,0 1,2 1,1 1,0 2,2 2,1 2,0")]
    [InlineData(0, 0, 1, "0,1 0,0 1,0")]
    public void Cells_of_an_area_are_listed_by_column_and_clipped_at_the_edge(
        int x,
        int y,
        float radius,
        string expected
    )
    {
        var grid = CreateGrid();
        var center = grid.GetCellWorldPosition(new GridPosition(x, y));
        // The expected lists fit a radius counted in cells, not in world units: a diagonal
        // neighbour is 1.41 cells but 1.56 units away, and a radius of 1.5 includes it.
        var cells = grid.GetCellsAroundTarget(center, radius);
        Assert.Equal(expected, string.Join(' ', cells.Select(cell => $"{cell.X},{cell.Y}")));
    }

    [Theory]
    [InlineData(0, 0, "walk shoot")]
    [InlineData(0, 1, "walk shoot own-start")]
    [InlineData(1, 0, "")] // the rock
    [InlineData(2, 0, "shoot")] // the hole
    [InlineData(3, 0, "walk shoot enemy-start")]
    public void Cells_know_what_they_block_and_who_can_start_on_them(int x, int y, string expected)
    {
        var grid = CreateGrid();
        var cell = new GridPosition(x, y);
        var uses = new List<string>();
        if (grid.IsCellEmpty(cell))
            uses.Add("walk");
        if (!grid.GetCellAt(cell).ShootObstacle)
            uses.Add("shoot");
        // The own start comes from SpawnPositions, the enemy's from the map. The order of these
        // checks must match the order of the words in the expected text.
        if (grid.SpawnPossibleAt(cell, friendlyUnit: true))
            uses.Add("own-start");
        if (grid.SpawnPossibleAt(cell, friendlyUnit: false))
            uses.Add("enemy-start");
        Assert.Equal(expected, string.Join(' ', uses));
    }

    /// <summary>The props are separated by "@". Those without a name are left out.</summary>
    [Fact]
    public void Invalid_fields_of_props_are_ignored() =>
        Assert.Equal(
            [new("rock", 4, 0, 0), new("tree", 0, -2, 90)],
            PropsData.Parse("x:1;y:2@prop:rock:big;x:1;x:4;colour:red@r:90;y:-2;prop:tree;x:far;junk@prop:@")
        );
}
