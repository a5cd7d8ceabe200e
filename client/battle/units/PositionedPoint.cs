namespace Korvo.Battle;

using System.Numerics;

/// <summary>A position that is set by code.</summary>
[Unused]
public sealed class PositionedPoint : IPositioned
{
    public Vector3 Position { get; private set; }

    public Vector3? NextPosition => null;

    public PositionedPoint SetPosition(Vector3 position)
    {
        Position = position;
        return this;
    }
}
