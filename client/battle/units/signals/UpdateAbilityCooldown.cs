namespace Korvo.Battle.Messenger;

/// <summary>The progress of a unit's ability has changed: 0 after it was used, 1 when it is ready.</summary>
public sealed class UpdateAbilityCooldown(string unitId, float abilityCooldown) : IBattleSignal
{
    public readonly string UnitId = unitId;
    public readonly float AbilityCooldown = abilityCooldown;
}
