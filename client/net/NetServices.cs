namespace Korvo.App;

using Korvo.Net;
using Korvo.Protocol;

/// <summary>The project's services for the connections to the servers.</summary>
sealed class NetServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(25, c => c.Bind<ClientLogicFactory>("Project"));
        order.At(31, c => c.Bind<LoginData>().WithInterfaces());
        order.At(32, c => c.Bind<CallbackHandler>().WithInterfaces());
        order.At(33, c => c.Bind(_ => order.Root.AddComponent<WebSocketClient>(), "MetaSocket"));
        order.At(34, c => c.Bind(_ => order.Root.AddComponent<WebSocketClient>(), "BattleSocket"));
        order.At(35, c => c.Bind<RemoteCommunication>().WithInterfaces());
        order.At(36, c => c.Bind<MetaServerToken>().WithInterfaces());
        order.At(37, c => c.Bind<MetaClientHandler>().WithInterfaces());
        order.At(38, c => c.Bind<HostController>().WithInterfaces());
        order.At(39, c => c.Bind<MetaServerInitController>().WithInterfaces().Lazy());
        order.At(40, c => c.Bind<PlayerPublicDataController>().WithInterfaces().Lazy());
        order.At(62, c => c.Bind(_ => CreateConfig()));
        order.At(107, c => c.Bind<TimerController>().WithInterfaces());

        order.AtEnd(c => c.Bind<KeptConfig>());
        order.AtEnd(c => c.Bind<PlatformSite>());
    }

    static DynamicConfig CreateConfig()
    {
        var config = new DynamicConfig();
        config.Initialize();
        return config;
    }
}
