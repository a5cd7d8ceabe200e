namespace Korvo.Battle.WorldSpace;

using System.Numerics;

/// <summary>A grid as stored by a level designer. Battles use the grid of their invite instead.</summary>
[Unused]
public sealed class GridSpaceSettings
{
    public int X = 1;
    public int Y = 1;
    public Vector2 CellSize;
    public Vector3 ScaleForVisual;
    public Vector3 InitialCellPosition;

    /// <summary>The cell types, as JSON.</summary>
    public string GridSource;

    public int[,] Grid => field ??= Newtonsoft.Json.JsonConvert.DeserializeObject<int[,]>(GridSource);
}
