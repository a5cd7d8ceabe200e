namespace Korvo.Core.Signals;

using Korvo.Const;

/// <summary>The camera has reached its new position.</summary>
public sealed class ChangeCameraPositionCompleteSignal(CameraPointType point) : IGameSignal
{
    public readonly CameraPointType Point = point;
}
