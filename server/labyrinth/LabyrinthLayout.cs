namespace Korvo.LocalServer;

/// <summary>
/// Lays out a labyrinth: three ways wander from the gate to the last chest, and meet where the bosses stand. Since
/// every cell lies on one of them, no step can lead into a dead end.
/// </summary>
public sealed class LabyrinthLayout(LabyrinthTables tables, LabyrinthTemplate labyrinth, Random random)
{
    public const int Rows = 5;

    /// <summary>The last cell is in the middle row, because the end of the dungeon is built there.</summary>
    public const int Middle = 3;

    /// <summary>How sure the outer ways are to keep away from the middle.</summary>
    const double Wanderlust = 0.7;

    readonly List<LabyrinthCellTerms> _kinds = tables.Cells.FindAll(kind => kind.Weight > 0);

    int Last => labyrinth.Columns;

    bool IsBossColumn(int column) => column == Last / 2 || column == Last - 1;

    /// <summary>Places and kinds of all cells, in the order of the columns.</summary>
    public List<(int X, int Y, LabyrinthCellTerms Kind)> Lay()
    {
        List<(int X, int Y)> places;
        do places = [.. Enumerable.Range(-1, 3).SelectMany(Way).Distinct().Order()];
        while (places.Count(IsOpen) < _kinds.Count);

        var kinds = Deal(places.Count(IsOpen));
        return places.ConvertAll(place => (place.X, place.Y, IsOpen(place) ? kinds.Dequeue() : Fixed(place.X)));

        bool IsOpen((int X, int Y) place) => place.X > 1 && place.X < Last && !IsBossColumn(place.X);
    }

    /// <param name="side">-1 and 1 keep to an edge, 0 strolls.</param>
    IEnumerable<(int X, int Y)> Way(int side)
    {
        int row = Middle;
        for (int column = 1; column <= Last; column++)
        {
            // It has to be back in the middle by the next column where all ways meet.
            int meeting = Enumerable.Range(column, Last).First(next => next == 1 || next == Last || IsBossColumn(next));
            int left = meeting - column;
            int step = side != 0 && random.NextDouble() < Wanderlust ? side : random.Next(-1, 2);
            if (column > 1)
                row = Math.Clamp(row + step, Math.Max(1, Middle - left), Math.Min(Rows, Middle + left));
            yield return (column, row);
        }
    }

    /// <summary>Every kind once, and the rest by chance.</summary>
    Queue<LabyrinthCellTerms> Deal(int count)
    {
        var deck = _kinds.ToList();
        while (deck.Count < count)
            deck.Add(Any());
        var cards = deck.ToArray();
        random.Shuffle(cards);
        return new(cards);

        LabyrinthCellTerms Any()
        {
            int draw = random.Next(_kinds.Sum(kind => kind.Weight));
            return _kinds.First(kind => (draw -= kind.Weight) < 0);
        }
    }

    /// <summary>What stands where all ways meet.</summary>
    LabyrinthCellTerms Fixed(int column)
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
