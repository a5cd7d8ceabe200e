namespace Korvo.Battle;

using System.Numerics;

/// <summary>An object with a position in the world: a unit, a point on its body, or an effect.</summary>
public interface IPositioned
{
    Vector3 Position { get; }
}
