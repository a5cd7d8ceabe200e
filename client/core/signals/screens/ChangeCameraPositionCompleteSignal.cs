namespace Korvo.Core.Signals;

using Korvo.Const;

/// <summary>The camera has arrived.</summary>
public sealed class ChangeCameraPositionCompleteSignal(CameraPointType point) : IGameSignal
{
    public readonly CameraPointType Point = point;
}
