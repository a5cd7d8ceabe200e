namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>The time that an aura has left, from 1 to 0.</summary>
public sealed class OwnUnitAuraUpdateSignal(string auraId, float lastTime) : IUnitSignal
{
    public readonly string AuraId = auraId;
    public readonly float LastTime = lastTime;
}
