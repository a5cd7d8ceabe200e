namespace Korvo.Battle.WorldSpace;

using Korvo.Engine;
using Korvo.Protocol;

/// <summary>A cell in the level editor: a small cube in the colour of the cell's type.</summary>
[Unused]
public sealed class CellControllerEditor : CellControllerBase
{
    public Color MarkerColor =>
        Type switch
        {
            CellType.Blocked => new(1, 0, 0),
            CellType.FriendlySpawn => new(0, 1, 0),
            CellType.EnemySpawn => new(0, 0, 1),
            CellType.BlockedButHole => new(1, 0.92156863f, 0.015686275f),
            _ => new(0.5f, 0.5f, 0.5f),
        };

    public override void SetCellStatus(GridPosition ghostCell) =>
        Object.GetComponentInChildren<Renderer>()?.Material.SetColor("_BaseColor", MarkerColor);
}
