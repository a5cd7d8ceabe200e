namespace Korvo.Battle.Messenger;

using Korvo.Const;

/// <summary>The camera is to go to this point.</summary>
public sealed class CameraStateSignal(CameraPointType cameraPointType) : IBattleSignal
{
    public readonly CameraPointType CameraPointType = cameraPointType;
}
