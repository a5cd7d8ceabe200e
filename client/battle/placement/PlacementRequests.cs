/*
 * Turns signals of the battle messenger into requests to the battle server, and passes the replies
 * back through the callbacks in the signal or through a new signal. The constructor subscribes one
 * handler per request, so an instance works from its creation until it is disposed. A handler
 * wraps the signal's data in a record and hands it to Send, which adds the server type. No
 * placement is remembered here, so callers learn the outcome only from the reply.
 */
namespace Korvo.Battle.UnitSpawn;

using Korvo.Battle.Messenger;
using Korvo.Core;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Remote.RemoteData;

/// <summary>Asks the battle server to place, move and remove heroes, and to begin the fight.</summary>
sealed class PlacementRequests : IDisposable
{
    readonly BattleMessenger _battleMessenger;
    readonly RemoteCommunication _remoteCommunication;
    readonly CompositeDisposable _subscriptions = new();

    public PlacementRequests(BattleMessenger battleMessenger, RemoteCommunication remoteCommunication)
    {
        _battleMessenger = battleMessenger;
        _remoteCommunication = remoteCommunication;
        _subscriptions.Add(battleMessenger.Subscribe<BattleUnitTryToSpawn>(Spawn));
        _subscriptions.Add(battleMessenger.Subscribe<BattleUnitTryToMove>(Move));
        _subscriptions.Add(battleMessenger.Subscribe<BattleUnitsTryToSwap>(Swap));
        _subscriptions.Add(battleMessenger.Subscribe<BattleUnitTryRemoveSignal>(Remove));
        _subscriptions.Add(battleMessenger.Subscribe<BattleTryStartBattle>(BeginFight));
    }

    /// <summary>
    /// Ends the subscriptions but cancels no request, so a reply to an earlier one can still run
    /// its callback.
    /// </summary>
    public void Dispose() => _subscriptions.Dispose();

    // In the protocol, the records for placing and moving have each other's names.
    void Spawn(BattleUnitTryToSpawn signal) =>
        Send(
            RemoteEventName.battle_unit_add,
            new MoveUnitModel { Uid = signal.Uid, Position = signal.Position },
            reply =>
            {
                // The callback runs before OnError, so it has already handled the refusal when
                // OnError is called.
                signal.Callback?.Invoke(reply);
                if (reply.Error != ServerError.OK)
                    signal.OnError?.Invoke();
            }
        );

    void Move(BattleUnitTryToMove signal)
    {
        // Only negative coordinates count as outside: (-1, 3) sends nothing, while (0, 0) is sent.
        // The upper bounds are not checked here.
        bool isOutsideField = signal.Position.X < 0 || signal.Position.Y < 0;
        if (isOutsideField)
            return; // The hero stays where he is, so neither callback is called.

        Send(
            RemoteEventName.battle_unit_move,
            new AddUnitModel { Uid = signal.UID, Position = signal.Position },
            reply =>
            {
                // Unlike in Spawn, a refusal reaches only OnError. An accepted reply of another
                // type calls neither callback.
                if (reply.Error != ServerError.OK)
                    signal.OnError?.Invoke();
                else if (reply is BattleUnitCallbackModel way)
                    signal.OnComplete?.Invoke(way);
            }
        );
    }

    /// <summary>
    /// The callback receives refusals as well, and must check the reply's Error itself.
    /// </summary>
    void Swap(BattleUnitsTryToSwap signal) =>
        Send(
            RemoteEventName.battle_units_swap,
            new SwapUnitsModel { Uid1 = signal.Uid1, Uid2 = signal.Uid2 },
            signal.Callback
        );

    void Remove(BattleUnitTryRemoveSignal signal) =>
        Send(
            RemoteEventName.battle_unit_del,
            new RemoveUnitModel { Uid = signal.UID },
            reply =>
            {
                signal.Callback?.Invoke(reply);
                // Also after a refusal. So far, nothing subscribes to this signal.
                _battleMessenger.RaiseEvent(new UnitRemoveCompleteSignal(signal.UID));
            }
        );

    void BeginFight(BattleTryStartBattle signal) =>
        Send(
            RemoteEventName.battle_ready_match,
            new SimpleStringDto(),
            reply => _battleMessenger.RaiseEvent(new BattleStartAnswerSignal(reply.Error))
        );

    void Send(RemoteEventName name, IRemoteData request, Action<RemoteModel> callback) =>
        _remoteCommunication.InvokeEvent(ServerType.battle, name, request, callback);
}
