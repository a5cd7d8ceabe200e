namespace Korvo.Battle;

using System.Numerics;

/// <summary>A place that is wherever it was last put.</summary>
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
