namespace Korvo.Battle.UnitSpawn;

using Korvo.Engine;

/// <summary>Identifies the hero when a spell is dropped on his ghost.</summary>
public sealed class GhostSpellCollider : Component
{
    [Authored]
    GhostUnit _ghostUnit;

    public string GhostId => _ghostUnit.UnitId;
}
