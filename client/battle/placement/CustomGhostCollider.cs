namespace Korvo.Battle.UnitSpawn;

using Korvo.Engine;

/// <summary>A collider for picking up a hero whose model does not fit the default one.</summary>
public sealed class CustomGhostCollider : Component
{
    [Unused]
    public Collider NewCollider;
}
