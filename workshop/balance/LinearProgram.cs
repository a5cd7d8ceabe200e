namespace Korvo.Workshop;

/// <summary>
/// Calculates how often to do each activity for the highest total gain, if no resource may run out. Uses the simplex
/// method.
/// </summary>
sealed class LinearProgram
{
    /// <summary>Smaller values count as zero, because they come from rounding.</summary>
    const double Epsilon = 1e-7;

    /// <summary>Activities that are done less often are left out of the result.</summary>
    const double MinTimes = 0.01;

    readonly double[][] _rows;
    readonly int[] _basis;
    readonly int[] _nonBasis;

    /// <param name="uses">For each activity, how much it uses of each resource. Produced amounts are negative.</param>
    /// <param name="stock">The available amount of each resource, at least 0.</param>
    /// <param name="gains">The gain each time that an activity is done.</param>
    public LinearProgram(IReadOnlyList<double[]> uses, double[] stock, double[] gains)
    {
        int things = stock.Length;
        int deeds = gains.Length;
        // The last row holds the gains, the last column the remaining stock. A tiny extra amount of each resource
        // prevents endless loops.
        _rows =
        [
            .. stock.Select(
                (amount, thing) =>
                    (double[])[.. uses.Select(deed => deed[thing]), amount + Epsilon * (1 + thing % 97 / 97.0)]
            ),
            [.. gains, 0],
        ];
        _basis = [.. Enumerable.Range(deeds, things)];
        _nonBasis = [.. Enumerable.Range(0, deeds)];
        while (FindPivotColumn() is >= 0 and var column)
        {
            if (FindPivotRow(column) is not (>= 0 and var row))
            {
                Gain = double.PositiveInfinity;
                Times = GetUnboundedTimes(column);
                return;
            }
            Pivot(row, column);
        }
        Gain = -_rows[^1][^1];
        Times = GetTimes(row => _rows[row][^1]);
    }

    /// <summary>The highest possible total. Infinite if a cycle of activities has a gain each time.</summary>
    public double Gain { get; }

    /// <summary>
    /// How often to do each activity, by its index. If the gain is infinite, contains only the activities of the cycle.
    /// </summary>
    public Dictionary<int, double> Times { get; }

    /// <summary>The activity with the highest gain; -1 if none increases the total any more.</summary>
    int FindPivotColumn()
    {
        var gains = _rows[^1];
        int best = -1;
        for (int column = 0; column < _nonBasis.Length; column++)
            if (gains[column] > Epsilon && (best < 0 || gains[column] > gains[best]))
                best = column;
        return best;
    }

    /// <summary>The resource that limits the activity first; -1 if none does.</summary>
    int FindPivotRow(int column)
    {
        int scarcest = -1;
        for (int row = 0; row < _basis.Length; row++)
            if (
                _rows[row][column] > Epsilon
                && (scarcest < 0 || _rows[row][^1] / _rows[row][column] < _rows[scarcest][^1] / _rows[scarcest][column])
            )
                scarcest = row;
        return scarcest;
    }

    void Pivot(int row, int column)
    {
        (_basis[row], _nonBasis[column]) = (_nonBasis[column], _basis[row]);
        var pivot = _rows[row];
        double share = 1 / pivot[column];
        pivot[column] = 1;
        for (int i = 0; i < pivot.Length; i++)
            pivot[i] *= share;
        foreach (var other in _rows)
        {
            double part = other[column];
            if (other == pivot || part == 0)
                continue;
            other[column] = 0;
            for (int i = 0; i < other.Length; i++)
                other[i] -= part * pivot[i];
        }
    }

    Dictionary<int, double> GetUnboundedTimes(int column)
    {
        var parts = GetTimes(row => -_rows[row][column]);
        if (_nonBasis[column] < _nonBasis.Length)
            parts[_nonBasis[column]] = 1;
        return parts;
    }

    Dictionary<int, double> GetTimes(Func<int, double> getTimes) =>
        Enumerable
            .Range(0, _basis.Length)
            .Where(row => _basis[row] < _nonBasis.Length && getTimes(row) > MinTimes)
            .ToDictionary(row => _basis[row], getTimes);
}
