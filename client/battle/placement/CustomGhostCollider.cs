namespace Korvo.Battle.UnitSpawn;

using Korvo.Engine;

/// <summary>Replaces the usual collider for picking up a ghost, for a model that it does not fit.</summary>
public sealed class CustomGhostCollider : Component
{
    [Unused]
    public Collider NewCollider;
}
