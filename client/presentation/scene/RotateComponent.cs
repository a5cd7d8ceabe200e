namespace Korvo.Game.OnObjects;

using Korvo.Engine;

/// <summary>Turns its object about its own axes, by so many degrees in each frame, however long that is.</summary>
[Unused]
public sealed class RotateComponent : Component
{
    float _rotateSpeedX;
    float _rotateSpeedY;
    float _rotateSpeedZ;

    protected override void Frame() => Transform.Rotate(new(_rotateSpeedX, _rotateSpeedY, _rotateSpeedZ));
}
