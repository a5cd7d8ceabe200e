namespace Korvo.Battle.UnitSpawn;

using Korvo.Battle.WorldSpace;
using Korvo.Protocol;

/// <summary>The cells on which a test places one hero after another.</summary>
[Unused]
public sealed class TestSpawnPositions(IEnumerable<GridPosition> cells)
{
    readonly Queue<GridPosition> _cells = new(cells);

    public bool HasPositions => _cells.Count > 0;

    public GridPosition GetNextSpawnPosition() => _cells.TryDequeue(out var cell) ? cell : WorldGrid.NoCell;
}
