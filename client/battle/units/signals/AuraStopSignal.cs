/*
 * Tells battle listeners that an aura has stopped, identified by two ids.
 */
namespace Korvo.Battle.Messenger;

public sealed class AuraStopSignal(string auraBattleId, string targetId) : IBattleSignal
{
    public readonly string AuraBattleId = auraBattleId;
    public readonly string TargetId = targetId;
}
