namespace Korvo.App;

using Korvo.Net;
using Korvo.Protocol;

/// <summary>The project's services for the connections to the servers.</summary>
sealed class NetServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.Add(25, c => c.Bind<ClientLogicFactory>("Project"));
        order.Add(31, c => c.Bind<LoginData>().WithInterfaces());
        order.Add(32, c => c.Bind<CallbackHandler>().WithInterfaces());
        order.Add(33, c => c.Bind(_ => order.Root.AddComponent<WebSocketClient>(), "MetaSocket"));
        order.Add(34, c => c.Bind(_ => order.Root.AddComponent<WebSocketClient>(), "BattleSocket"));
        order.Add(35, c => c.Bind<RemoteCommunication>().WithInterfaces());
        order.Add(36, c => c.Bind<MetaServerToken>().WithInterfaces());
        order.Add(37, c => c.Bind<MetaClientHandler>().WithInterfaces());
        order.Add(38, c => c.Bind<HostController>().WithInterfaces());
        order.Add(39, c => c.Bind<MetaServerInitController>().WithInterfaces().Lazy());
        order.Add(40, c => c.Bind<PlayerPublicDataController>().WithInterfaces().Lazy());
        order.Add(62, c => c.Bind(_ => CreateConfig()));
        order.Add(107, c => c.Bind<TimerController>().WithInterfaces());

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
