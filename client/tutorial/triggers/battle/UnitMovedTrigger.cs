namespace Korvo.Tutorial;

using Korvo.Battle.Messenger;

/// <summary>Fires when the player has placed a hero on a cell.</summary>
[Unused]
public sealed class UnitMovedTrigger : BattleSignalTrigger<GhostDropSignal>
{
    protected override bool IsTriggered(GhostDropSignal signal) => signal.IsSuccess;
}
