namespace Korvo.Battle;

using System.Numerics;
using Korvo.Engine;

/// <summary>The position of an object, or a point below the ground if the object no longer exists.</summary>
public sealed class PositionedTransform(Transform followed) : IPositioned
{
    public Vector3 Position => followed ? followed.Position : new(0, -20, 0);

    [Unused]
    public Vector3? NextPosition => null;

    public void Update(Transform other) => followed = other;
}
