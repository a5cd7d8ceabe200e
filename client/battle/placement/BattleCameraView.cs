namespace Korvo.Battle;

using System.Numerics;
using Korvo.Engine;

/// <summary>Moves the camera further away from the field if the window is taller.</summary>
[Unused]
public sealed class BattleCameraView : Component
{
    static readonly Vector3 MIN_CAMERA_POSITION = new(0, 55, -39);
    static readonly Vector3 MAX_CAMERA_POSITION = new(0, 64, -44);

    Transform _camera;

    protected override void OnEnabled() =>
        _camera.LocalPosition = Vector3.Lerp(
            MIN_CAMERA_POSITION,
            MAX_CAMERA_POSITION,
            Math.Clamp(((float)Device.Height / Device.Width - 0.5f) * 2, 0, 1)
        );
}
