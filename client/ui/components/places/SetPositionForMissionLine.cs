namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Draws the line from one mission on the map to the next. The line is bold if the next mission is open.
/// </summary>
public sealed class SetPositionForMissionLine : AbstractDataView
{
    /// <summary>The offset from a mission's position to the middle of its marker.</summary>
    static readonly Vector2 Middle = new(30, 50);

    [Authored("end")]
    DataObject _endPositionName;

    [Authored("closed")]
    DataObject _nextMissionCloseStatus;
    Color _colorCompleted = Color.Parse("F8DDB6");
    Color _colorUncompleted = Color.Parse("B7A07F");
    float _lineWidthCompleted = 6;
    float _lineWidthUncompleted = 4;

    protected override void SetOutput(object obj)
    {
        if (obj is not Vector2 start || GetData(_endPositionName?.Data) is not Vector2 end)
        {
            Object.SetActive(false);
            return;
        }

        Object.SetActive(true);
        var line = GetComponent<Line>();
        line.From = start + Middle;
        line.To = end + Middle;

        object closeStatus = GetData(_nextMissionCloseStatus?.Data);
        bool isNextClosed = GetObjectValue(closeStatus) is true;
        line.Color = isNextClosed ? _colorUncompleted : _colorCompleted;
        line.Thickness = isNextClosed ? _lineWidthUncompleted : _lineWidthCompleted;
    }
}
