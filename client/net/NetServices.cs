namespace Korvo.App;

using Korvo.Net;
using Korvo.Protocol;

/// <summary>The project's services for the connections to the servers.</summary>
sealed class NetServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(25, c => c.Bind<ClientLogicFactory>("Project"));
        order.AddAt(31, c => c.Bind<LoginData>().WithInterfaces());
        order.AddAt(32, c => c.Bind<CallbackHandler>().WithInterfaces());
        order.AddAt(33, c => c.Bind(_ => order.Root.AddComponent<WebSocketClient>(), "MetaSocket"));
        order.AddAt(34, c => c.Bind(_ => order.Root.AddComponent<WebSocketClient>(), "BattleSocket"));
        order.AddAt(35, c => c.Bind<RemoteCommunication>().WithInterfaces());
        order.AddAt(36, c => c.Bind<MetaServerToken>().WithInterfaces());
        order.AddAt(37, c => c.Bind<MetaClientHandler>().WithInterfaces());
        order.AddAt(38, c => c.Bind<HostController>().WithInterfaces());
        order.AddAt(39, c => c.Bind<MetaServerInitController>().WithInterfaces().Lazy());
        order.AddAt(40, c => c.Bind<PlayerPublicDataController>().WithInterfaces().Lazy());
        order.AddAt(62, c => c.Bind(_ => CreateConfig()));
        order.AddAt(107, c => c.Bind<TimerController>().WithInterfaces());

        // The order of these does not matter.
        order.AddLast(c => c.Bind<StoredConfigReader>());
        order.AddLast(c => c.Bind<PlatformSite>());
    }

    static DynamicConfig CreateConfig()
    {
        var config = new DynamicConfig();
        config.Initialize();
        return config;
    }
}
