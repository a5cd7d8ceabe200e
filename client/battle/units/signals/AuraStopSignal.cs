namespace Korvo.Battle.Messenger;

/// <summary>An aura has ended.</summary>
public sealed class AuraStopSignal(string auraBattleId, string targetId) : IBattleSignal
{
    public readonly string AuraBattleId = auraBattleId;
    public readonly string TargetId = targetId;
}
