/*
 * Routes battle_result from the meta socket to BattleResultCityLogic, created with the city
 * container's services.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Remote;

/// <summary>Assigns the meta server's events for the city to their handlers.</summary>
public sealed class CityClientHandler : ClientHandler
{
    /// <summary>
    /// The base constructor subscribes before Init fills the table, but no event is lost, because
    /// events wait for Tick.
    /// </summary>
    public CityClientHandler(
        [Id("MetaSocket")] WebSocketClient client,
        AsyncDeserialize deserialize,
        [Id("City")] ClientLogicFactory clientLogicFactory
    )
        : base(client, deserialize, clientLogicFactory) => Init();

    protected override void InitHandlers(Dictionary<RemoteEventName, IClientLogic> handlers) =>
        handlers[RemoteEventName.battle_result] = _clientLogicFactory.Create<BattleResultCityLogic>();
}
