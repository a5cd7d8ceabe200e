namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Remote;

/// <summary>The server has not let a mission begin, and the player reads why.</summary>
public sealed class BattleRefusedTrigger : SignalTrigger<RequestToServerSignal>
{
    protected override bool IsTriggered(RequestToServerSignal signal) =>
        signal
            is {
                RequestName: RemoteEventName.try_battle_start,
                RequestState: RequestToServerSignal.RequestStates.Finished,
                IsOk: false
            };
}
