namespace Korvo.Battle.UnitSpawn;

using Korvo.Engine;

/// <summary>Stands in a model that the usual shape for picking a ghost up does not fit.</summary>
public sealed class CustomGhostCollider : Component
{
    [Unused]
    public Collider NewCollider;
}
