namespace Korvo.Tutorial;

using Korvo.Battle.Messenger;

/// <summary>A hero was put on a cell.</summary>
[Unused]
public sealed class UnitSpawnedTrigger : BattleSignalTrigger<GhostDropSignal>
{
    protected override bool IsTriggered(GhostDropSignal signal) => signal.IsSuccess;
}
