namespace Korvo.Net;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Remote;

/// <summary>What the meta server tells that only a live battle can take.</summary>
public sealed class BattleClientToMetaHandler : ClientHandler
{
    public BattleClientToMetaHandler(
        [Id("MetaSocket")] WebSocketClient client,
        AsyncDeserialize deserialize,
        [Id("Battle")] ClientLogicFactory clientLogicFactory
    )
        : base(client, deserialize, clientLogicFactory) => Init();

    protected override void InitHandlers(Dictionary<RemoteEventName, IClientLogic> handlers) =>
        handlers[RemoteEventName.battle_result] = _clientLogicFactory.Create<BattleResultLogic>();
}
