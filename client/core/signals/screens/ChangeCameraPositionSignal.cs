/*
 * Carries one camera move from its start point to its target. The constructor sets the read-only
 * fields, so subscribers cannot alter the route or duration; IsParallelEvent alone stays writable.
 */
namespace Korvo.Core.Signals;

using Korvo.Const;

/// <summary>The camera starts to move to another position.</summary>
public sealed class ChangeCameraPositionSignal(
    CameraPointType fromPoint,
    CameraPointType toPoint,
    float changeTime,
    bool houseWidgetIsVisibly
) : IGameSignal
{
    public readonly CameraPointType FromPoint = fromPoint;
    public readonly CameraPointType ToPoint = toPoint;

    /// <summary>In seconds.</summary>
    public readonly float ChangeTime = changeTime;
    public readonly bool HouseWidgetIsVisibly = houseWidgetIsVisibly;

    [Unused]
    public bool IsParallelEvent;
}
