/*
 * Maps battle statuses to handler objects and, on each BattleStatusSignal, switches from the
 * running handler to the one for the new status.
 */
namespace Korvo.Battle;

using Korvo.Battle.Messenger;
using Korvo.Const.Battle;
using Korvo.Engine;

/// <summary>Runs the client's code for the current battle status, which the server controls.</summary>
public sealed class BattleStatusController : IDisposable
{
    readonly Dictionary<BattleStatus, BaseBattleStatus> _statuses;
    readonly IDisposable _subscription;
    BaseBattleStatus _current;

    public BattleStatusController(Container container, BattleMessenger battleMessenger)
    {
        // Created once and reused, so a handler must bear being started again in later rounds.
        _statuses = new()
        {
            [BattleStatus.WaitingForOpponent] = container.Create<WaitingBattleStatus>(),
            [BattleStatus.UpdateStart] = container.Create<UpdateStartBattleStatus>(),
        };
        _subscription = battleMessenger.Subscribe<BattleStatusSignal>(OnStatusChanged);
    }

    public void Dispose() => _subscription.Dispose();

    void OnStatusChanged(BattleStatusSignal signal)
    {
        // Must come first: it drops the old handler's scene-load subscription, which could
        // otherwise still open its screen.
        _current?.OnStatusEnd();
        // Null for a status without an entry, such as Update; then nothing runs until the next
        // signal.
        _current = _statuses.GetValueOrDefault(signal.BattleStatus);
        _current?.OnStatusStart();
    }
}
