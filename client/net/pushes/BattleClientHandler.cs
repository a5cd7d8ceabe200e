/*
 * Fills the table by which the base class finds a handler for each battle socket event. Received
 * events wait in a list until Tick, which looks up their exact enum names and drops those without
 * an entry here.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Remote;

/// <summary>Assigns the events of the battle server to their handlers.</summary>
public sealed class BattleClientHandler(
    [Id("BattleSocket")] WebSocketClient client,
    AsyncDeserialize deserialize,
    [Id("Battle")] ClientLogicFactory clientLogicFactory,
    CallbackHandler callbackHandler
) : ClientHandler(client, deserialize, clientLogicFactory), IInitializable
{
    public void Initialize() => Init();

    protected override void InitHandlers(Dictionary<RemoteEventName, IClientLogic> handlers)
    {
        // Injected, while the factory creates the other handlers from the battle container.
        handlers[RemoteEventName.callback] = callbackHandler;
        handlers[RemoteEventName.battle] = _clientLogicFactory.Create<BattleUpdateLogic>();
        handlers[RemoteEventName.battle_private] = _clientLogicFactory.Create<BattlePrivateLogic>();
        handlers[RemoteEventName.battle_new_round] = _clientLogicFactory.Create<BattleNewRoundLogic>();
        handlers[RemoteEventName.battle_activity_log] = _clientLogicFactory.Create<BattleClientLogsLogic>();
        handlers[RemoteEventName.battle_finish] = _clientLogicFactory.Create<BattleFinishLogic>();
    }

    /// <summary>
    /// Runs on receipt, before Tick looks for a handler, so even an event without one can be
    /// logged.
    /// </summary>
    protected override void SendEventStat(string eventName, string jsonObject) => LogEvent(eventName);
}
