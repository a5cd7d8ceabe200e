namespace Korvo.Battle;

using System.Numerics;

/// <summary>Something that has a place in the world: a fighter, a point on him, an effect.</summary>
public interface IPositioned
{
    Vector3 Position { get; }
}
