namespace Korvo.Battle.Messenger;

using Korvo.Const;

/// <summary>Asks the camera to move to this point.</summary>
public sealed class CameraStateSignal(CameraPointType cameraPointType) : IBattleSignal
{
    public readonly CameraPointType CameraPointType = cameraPointType;
}
