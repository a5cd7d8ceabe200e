namespace Korvo.Game.OnObjects;

using Korvo.Engine;

/// <summary>Rotates its object by a number of degrees per frame, not per second.</summary>
[Unused]
public sealed class RotateComponent : Component
{
    float _rotateSpeedX;
    float _rotateSpeedY;
    float _rotateSpeedZ;

    protected override void Frame() => Transform.Rotate(new(_rotateSpeedX, _rotateSpeedY, _rotateSpeedZ));
}
