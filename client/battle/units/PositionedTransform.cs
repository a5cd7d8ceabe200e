namespace Korvo.Battle;

using System.Numerics;
using Korvo.Engine;

/// <summary>The position of an object. When the object is gone, it lies out of sight below the ground.</summary>
public sealed class PositionedTransform(Transform followed) : IPositioned
{
    public Vector3 Position => followed ? followed.Position : new(0, -20, 0);

    [Unused]
    public Vector3? NextPosition => null;

    public void Update(Transform other) => followed = other;
}
