/*
 * Routes battle_result from the meta socket to logic created in the battle container; this
 * instance drops that socket's other events.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Remote;

/// <summary>Assigns the meta server's events during a live battle to their handlers.</summary>
public sealed class BattleClientToMetaHandler : ClientHandler
{
    /// <summary>
    /// Init can run here, because InitHandlers needs only the factory, which the base constructor
    /// has stored.
    /// </summary>
    public BattleClientToMetaHandler(
        [Id("MetaSocket")] WebSocketClient client,
        AsyncDeserialize deserialize,
        [Id("Battle")] ClientLogicFactory clientLogicFactory
    )
        : base(client, deserialize, clientLogicFactory) => Init();

    protected override void InitHandlers(Dictionary<RemoteEventName, IClientLogic> handlers) =>
        handlers[RemoteEventName.battle_result] = _clientLogicFactory.Create<BattleResultLogic>();
}
