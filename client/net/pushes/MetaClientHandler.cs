namespace Korvo.Net;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Remote;

/// <summary>What the meta server tells at any time, and who takes it.</summary>
public sealed class MetaClientHandler : ClientHandler
{
    readonly CallbackHandler _callbackHandler;

    public MetaClientHandler(
        [Id("MetaSocket")] WebSocketClient client, AsyncDeserialize deserialize, [Id("Project")] ClientLogicFactory clientLogicFactory,
        CallbackHandler callbackHandler) : base(client, deserialize, clientLogicFactory)
    {
        _callbackHandler = callbackHandler;
        Init();
    }

    protected override void InitHandlers(Dictionary<RemoteEventName, IClientLogic> handlers)
    {
        handlers[RemoteEventName.callback] = _callbackHandler;
        handlers[RemoteEventName.config] = _clientLogicFactory.Create<ConfigClientLogic>();
        handlers[RemoteEventName.player] = _clientLogicFactory.Create<UpdatePlayerClientLogic>();
        handlers[RemoteEventName.kick_by_device] = _clientLogicFactory.Create<KickByDeviceLogic>();
        handlers[RemoteEventName.game_scene] = _clientLogicFactory.Create<GameSceneLogic>();
        handlers[RemoteEventName.login] = _clientLogicFactory.Create<LoginClientLogic>();
    }

    protected override void SendEventStat(string eventName, string jsonObject) => RecordEvent(eventName);
}
