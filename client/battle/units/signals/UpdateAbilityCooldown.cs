namespace Korvo.Battle.Messenger;

/// <summary>A unit's ability has come nearer, from 0 to 1.</summary>
public sealed class UpdateAbilityCooldown(string unitId, float abilityCooldown) : IBattleSignal
{
    public readonly string UnitId = unitId;
    public readonly float AbilityCooldown = abilityCooldown;
}
