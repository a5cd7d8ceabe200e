namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.Engine;

/// <summary>Marks the centre of the first cell of a round. Level designers also store drafts of maps here.</summary>
public sealed class GridArenaCreator : GridArenaBase
{
    /// <summary>A draft of a map by a level designer.</summary>
    public sealed class GridSettings
    {
        [Authored]
        public string BattleName = "New battle settings";

        [Authored]
        public string CodeToSave = "";
        public string PropsToSave = "";

        [Authored]
        public int X = 1;

        [Authored]
        public int Y = 1;

        [Authored]
        public float CellSizeX = 1.3f;
        public float CellSizeY = 1.3f;
        public Vector3 Scale = new(1.2f);

        public List<CellControllerBase> CurrentGrid { get; } = [];
    }

    [Authored]
    List<GridSettings> _settings = [];
    int _currentIndex = -1;

    public IReadOnlyList<GridSettings> Settings => _settings;
    public override List<CellControllerBase> CurrentGrid => GetCurrentGrid();

    public List<CellControllerBase> GetCurrentGrid() => _settings.ElementAtOrDefault(_currentIndex)?.CurrentGrid ?? [];

    [Unused]
    public void SetDefaultCellsStatus() => CurrentGrid.ForEach(cell => cell.SetCellStatus(WorldGrid.NoCell));
}
