namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>The remaining time of an aura, as a fraction: 1 at its start, 0 at its end.</summary>
public sealed class OwnUnitAuraUpdateSignal(string auraId, float lastTime) : IUnitSignal
{
    public readonly string AuraId = auraId;
    public readonly float LastTime = lastTime;
}
