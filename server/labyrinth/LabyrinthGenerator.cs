namespace Korvo.LocalServer;

/// <summary>
/// Generates a labyrinth from three random paths between the entrance and the last chest, which meet at the bosses.
/// Every cell is part of a path, so there are no dead ends.
/// </summary>
public sealed class LabyrinthGenerator(LabyrinthTables tables, LabyrinthTemplate labyrinth, Random random)
{
    public const int Rows = 5;

    /// <summary>The row in which all paths meet. The last cell is there too, where the dungeon's model ends.</summary>
    public const int MiddleRow = 3;

    /// <summary>The chance that a step of an outer path leads towards its edge. Other steps are random.</summary>
    const double OuterPathBias = 0.7;

    readonly List<LabyrinthCellTerms> _cellTypes = tables.Cells.FindAll(kind => kind.Weight > 0);

    int LastColumn => labyrinth.Columns;

    bool IsBossColumn(int column) => column == LastColumn / 2 || column == LastColumn - 1;

    /// <summary>Generates the positions and types of all cells, ordered by column.</summary>
    public List<(int X, int Y, LabyrinthCellTerms Kind)> Generate()
    {
        int[] sides = [-1, 0, 1]; // for a path along each edge, and a random one
        List<(int X, int Y)> places;
        // Each cell type must appear at least once, so the paths are drawn again until there are enough cells for that.
        do
        {
            places = [.. sides.SelectMany(GeneratePath).Distinct().Order()];
        } while (places.Count(HasRandomType) < _cellTypes.Count);

        var types = DrawCellTypes(places.Count(HasRandomType));
        return places.ConvertAll(cell =>
            (cell.X, cell.Y, HasRandomType(cell) ? types.Dequeue() : GetFixedCellType(cell.X))
        );

        bool HasRandomType((int X, int Y) cell) => cell.X > 1 && cell.X < LastColumn && !IsBossColumn(cell.X);
    }

    /// <param name="side">-1 or 1 for a path along an edge, 0 for a random one.</param>
    IEnumerable<(int X, int Y)> GeneratePath(int side)
    {
        int row = MiddleRow;
        for (int column = 1; column <= LastColumn; column++)
        {
            // The path must be back in the middle row by the next column where all paths meet.
            int meeting = Enumerable
                .Range(column, LastColumn)
                .First(next => next == 1 || next == LastColumn || IsBossColumn(next));
            int columnsLeft = meeting - column;
            int minRow = Math.Max(1, MiddleRow - columnsLeft);
            int maxRow = Math.Min(Rows, MiddleRow + columnsLeft);

            int step = side != 0 && random.NextDouble() < OuterPathBias ? side : random.Next(-1, 2);
            if (column > 1)
                row = Math.Clamp(row + step, minRow, maxRow);
            yield return (column, row);
        }
    }

    /// <summary>Draws random cell types, but each type at least once.</summary>
    Queue<LabyrinthCellTerms> DrawCellTypes(int count)
    {
        var types = _cellTypes.ToList();
        while (types.Count < count)
            types.Add(DrawByWeight());

        var shuffled = types.ToArray();
        random.Shuffle(shuffled);
        return new(shuffled);

        LabyrinthCellTerms DrawByWeight()
        {
            int roll = random.Next(_cellTypes.Sum(kind => kind.Weight));
            return _cellTypes.First(kind => (roll -= kind.Weight) < 0);
        }
    }

    /// <summary>The type of the single cell in a column where all paths meet.</summary>
    LabyrinthCellTerms GetFixedCellType(int column)
    {
        if (column == 1)
            return new() { Type = LayrinthCellType.start };
        if (IsBossColumn(column))
            return tables.Cells.First(kind =>
                kind is { Type: LayrinthCellType.battle, Difficulty: BattleDifficult.boss }
            );
        return tables.Cells.First(kind => kind.Type == LayrinthCellType.reward);
    }
}
