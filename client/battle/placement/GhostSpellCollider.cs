namespace Korvo.Battle.UnitSpawn;

using Korvo.Engine;

/// <summary>Tells a spell that is dropped on a ghost which hero that is.</summary>
public sealed class GhostSpellCollider : Component
{
    [Authored]
    GhostUnit _ghostUnit;

    public string GhostId => _ghostUnit.UnitId;
}
