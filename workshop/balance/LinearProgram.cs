namespace Korvo.Workshop;

/// <summary>
/// Calculates how often to do each activity for the highest total gain, if no resource may run out. Uses the simplex
/// method.
/// </summary>
sealed class LinearProgram
{
    /// <summary>Smaller values are treated as zero, because they come from rounding.</summary>
    const double Epsilon = 1e-7;

    /// <summary>Activities that are done less often are left out of the result.</summary>
    const double MinActivityCount = 0.01;

    readonly double[][] _rows;
    readonly int[] _basis;
    readonly int[] _nonBasis;

    /// <param name="consumption">For each activity, how much it uses of each resource. Produced amounts are negative.</param>
    /// <param name="stock">The available amount of each resource, at least 0.</param>
    /// <param name="gains">The gain each time that an activity is done.</param>
    public LinearProgram(IReadOnlyList<double[]> consumption, double[] stock, double[] gains)
    {
        int resourceCount = stock.Length;
        int activityCount = gains.Length;
        // The last row holds the gains, the last column the remaining stock. A tiny extra amount of each resource
        // prevents endless loops.
        _rows =
        [
            .. stock.Select(
                (amount, resource) =>
                    (double[])
                        [
                            .. consumption.Select(activity => activity[resource]),
                            amount + Epsilon * (1 + resource % 97 / 97.0),
                        ]
            ),
            [.. gains, 0],
        ];
        _basis = [.. Enumerable.Range(activityCount, resourceCount)];
        _nonBasis = [.. Enumerable.Range(0, activityCount)];

        for (int column = FindPivotColumn(); column >= 0; column = FindPivotColumn())
        {
            int row = FindPivotRow(column);
            bool isUnlimited = row < 0;
            if (isUnlimited)
            {
                TotalGain = double.PositiveInfinity;
                ActivityCounts = GetUnboundedCycle(column);
                return;
            }
            Pivot(row, column);
        }

        TotalGain = -_rows[^1][^1];
        ActivityCounts = GetActivityCounts(row => _rows[row][^1]);
    }

    /// <summary>The highest possible total. Infinite if a cycle of activities has a gain each time.</summary>
    public double TotalGain { get; }

    /// <summary>
    /// How often to do each activity, by its index. If the gain is infinite, contains only the activities of the cycle.
    /// </summary>
    public Dictionary<int, double> ActivityCounts { get; }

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

    Dictionary<int, double> GetUnboundedCycle(int column)
    {
        var parts = GetActivityCounts(row => -_rows[row][column]);
        if (_nonBasis[column] < _nonBasis.Length)
            parts[_nonBasis[column]] = 1;
        return parts;
    }

    Dictionary<int, double> GetActivityCounts(Func<int, double> getCount) =>
        Enumerable
            .Range(0, _basis.Length)
            .Where(row => _basis[row] < _nonBasis.Length && getCount(row) > MinActivityCount)
            .ToDictionary(row => _basis[row], getCount);
}
