namespace Korvo.Battle.Messenger;

/// <summary>Asks a unit to continue the animation of its ghost.</summary>
public sealed class SyncUnitAnimationSignal(string unitId, float time, float idleOffset) : IBattleSignal
{
    public readonly string UnitId = unitId;
    public readonly float Time = time;
    public readonly float IdleOffset = idleOffset;
}
