namespace Korvo.Net;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Remote;

/// <summary>What the meta server tells that only the town can take.</summary>
public sealed class CityClientHandler : ClientHandler
{
    public CityClientHandler(
        [Id("MetaSocket")] WebSocketClient client,
        AsyncDeserialize deserialize,
        [Id("City")] ClientLogicFactory clientLogicFactory
    )
        : base(client, deserialize, clientLogicFactory) => Init();

    protected override void InitHandlers(Dictionary<RemoteEventName, IClientLogic> handlers) =>
        handlers[RemoteEventName.battle_result] = _clientLogicFactory.Create<BattleResultCityLogic>();
}
