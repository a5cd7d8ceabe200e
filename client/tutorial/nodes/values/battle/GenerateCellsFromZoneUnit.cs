namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Engine;

/// <summary>Returns all cells of a rectangle, column by column. The cells at the corners are included.</summary>
[Unused]
public sealed class GenerateCellsFromZoneUnit : TutorialDataUnit
{
    ValueInput<Vector2> ZoneStart;
    ValueInput<Vector2> ZoneEnd;

    protected override void Definition()
    {
        ZoneStart = ValueInput<Vector2>(nameof(ZoneStart));
        ZoneEnd = ValueInput<Vector2>(nameof(ZoneEnd));
        ValueOutput("OutputCells", flow => GetCells(flow.GetValue(ZoneStart), flow.GetValue(ZoneEnd)));
    }

    static List<Vector2> GetCells(Vector2 start, Vector2 end)
    {
        var cells = new List<Vector2>();
        for (float x = start.X; x <= end.X; x++)
        for (float y = start.Y; y <= end.Y; y++)
            cells.Add(new(x, y));
        return cells;
    }
}
