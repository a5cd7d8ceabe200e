namespace Korvo.Workshop;

/// <summary>
/// Finds how often to do each deed so that it brings the most, when none may use up more than there is. (The simplex
/// method: it goes from one corner of what is possible to a better one, until there is none.)
/// </summary>
sealed class LinearProgram
{
    /// <summary>What is smaller comes from rounding.</summary>
    const double Epsilon = 1e-7;

    /// <summary>What is done less often is not worth telling.</summary>
    const double MinTimes = 0.01;

    readonly double[][] _rows;
    readonly int[] _basis;
    readonly int[] _nonBasis;

    /// <param name="uses">For each deed, how much it uses of each thing; what it makes counts as less than nothing.</param>
    /// <param name="stock">How much there is of each thing, which may be nothing but not less.</param>
    /// <param name="gains">What each deed brings.</param>
    public LinearProgram(IReadOnlyList<double[]> uses, double[] stock, double[] gains)
    {
        int things = stock.Length;
        int deeds = gains.Length;
        // The last row holds the gains, the last column what is left. A trace of everything keeps the way from going in
        // circles.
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

    /// <summary>Infinite if some deeds feed each other and bring something each time.</summary>
    public double Gain { get; }

    /// <summary>How often to do each deed, by its number; of an endless circle, its parts.</summary>
    public Dictionary<int, double> Times { get; }

    /// <summary>The deed that brings the most for each time; -1 if none brings anything more.</summary>
    int FindPivotColumn()
    {
        var gains = _rows[^1];
        int best = -1;
        for (int column = 0; column < _nonBasis.Length; column++)
            if (gains[column] > Epsilon && (best < 0 || gains[column] > gains[best]))
                best = column;
        return best;
    }

    /// <summary>The thing that runs out first; -1 if none ever does.</summary>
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

    Dictionary<int, double> GetTimes(Func<int, double> times) =>
        Enumerable
            .Range(0, _basis.Length)
            .Where(row => _basis[row] < _nonBasis.Length && times(row) > MinTimes)
            .ToDictionary(row => _basis[row], times);
}
