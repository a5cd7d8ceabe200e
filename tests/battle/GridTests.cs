namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.WorldSpace;
using Korvo.Protocol;

public sealed class GridTests
{
    /// <summary>A grid of 4 × 4 cells, 1.1 wide, from 10, 20 on. It has a rock at 1, 0 and a hole at 2, 0.</summary>
    static WorldGrid CreateGrid(BattleTeamEnum team = BattleTeamEnum.TEAM_ONE)
    {
        var grid = new WorldGrid();
        grid.UpdateGrid(
            new(10, 0, 20),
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

    [Theory]
    [InlineData(BattleTeamEnum.TEAM_ONE, 7.8f)]
    [InlineData(BattleTeamEnum.TEAM_TWO, 12.2f)]
    public void Cells_convert_to_world_positions_and_back_even_when_mirrored(BattleTeamEnum team, float x)
    {
        var grid = CreateGrid(team);
        Assert.InRange(
            Vector3.Distance(new(x, 0, 16.7f), grid.GetCellWorldPosition(new GridPosition(2, 3))),
            0,
            0.001f
        );
        Assert.All(
            WorldGrid.AllCells(grid.GridSize),
            cell => Assert.Equal(cell, grid.GetCellPosition(grid.GetCellAt(cell).WorldPosition + new Vector3(0.5f)))
        );
    }

    [Theory]
    [InlineData(1, 1, 1, "01 12 11 10 21")]
    [InlineData(1, 1, 1.5f, "02 01 00 12 11 10 22 21 20")]
    [InlineData(0, 0, 1, "01 00 10")]
    public void Cells_of_an_area_are_listed_by_column_and_clipped_at_the_edge(
        int x,
        int y,
        float radius,
        string expected
    )
    {
        var grid = CreateGrid();
        Assert.Equal(
            expected,
            string.Join(
                ' ',
                grid.GetCellsAroundTarget(grid.GetCellWorldPosition(new GridPosition(x, y)), radius)
                    .Select(c => $"{c.X}{c.Y}")
            )
        );
    }

    [Theory]
    [InlineData(0, 0, true, false, false, false)]
    [InlineData(0, 1, true, false, true, false)]
    [InlineData(1, 0, false, true, false, false)]
    [InlineData(2, 0, false, false, false, false)]
    [InlineData(3, 0, true, false, false, true)]
    public void Cells_know_what_they_block_and_who_can_start_on_them(
        int x,
        int y,
        bool isWalked,
        bool stopsShots,
        bool isOwn,
        bool isEnemys
    )
    {
        var grid = CreateGrid();
        var cell = new GridPosition(x, y);
        Assert.Equal(isWalked, grid.IsCellEmpty(cell));
        Assert.Equal(stopsShots, grid.GetCellAt(cell).ShootObstacle);
        Assert.Equal(isOwn, grid.SpawnPossibleAt(cell, true));
        Assert.Equal(isEnemys, grid.SpawnPossibleAt(cell, false));
    }

    [Fact]
    public void Invalid_fields_of_props_are_ignored() =>
        Assert.Equal(
            [new("rock", 4, 0, 0), new("tree", 0, -2, 90)],
            PropsData.Parse("x:1;y:2@prop:rock:big;x:1;x:4;colour:red@r:90;y:-2;prop:tree;x:far;junk@prop:@")
        );
}
