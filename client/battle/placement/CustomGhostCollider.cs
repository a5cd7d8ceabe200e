namespace Korvo.Battle.UnitSpawn;

using Korvo.Engine;

/// <summary>Replaces the default collider for picking up a hero, if it does not fit his model.</summary>
public sealed class CustomGhostCollider : Component
{
    [Unused]
    public Collider NewCollider;
}
