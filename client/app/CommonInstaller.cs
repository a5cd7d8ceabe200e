namespace Korvo.App;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Settings;
using Korvo.Settings.Content;
using Korvo.Tasks;

/// <summary>
/// The services of the project, which live from one start to the next restart. They work in this order every frame:
/// parsed answers are handed over, requests sent, events dispatched.
/// </summary>
public sealed class CommonInstaller : IInstaller
{
    public void Install(Container container)
    {
        // Configuration; the start fills these.
        container.Bind<SpecialReactiveProperty<GameConfig>>(_ => new()).Lazy();
        container.Bind<SpecialReactiveProperty<AvatarConfig>>(_ => new()).Lazy();
        container.Bind<SpecialReactiveProperty<ClientConfigs>>(_ => new()).Lazy();

        container.Bind<AsyncDeserialize>().WithInterfaces();
        container.Bind<TaskFactory>();
        container.Bind<ProgressProvider>();
        container.Bind<ClientLogicFactory>("Project");
        container.Bind<SpecialReactiveProperty<EnvironmentType>>(_ => new()).Lazy();

        // The connection.
        var root = new SceneObject("Project") { Container = container };
        Scenes.Move(root, Scenes.Persistent);
        container.Bind<LoginData>().WithInterfaces();
        container.Bind<CallbackHandler>().WithInterfaces();
        container.Bind(_ => root.Add<WebSocketClient>(), "MetaSocket");
        container.Bind(_ => root.Add<WebSocketClient>(), "BattleSocket");
        container.Bind<RemoteCommunication>().WithInterfaces();
        container.Bind<MetaServerToken>().WithInterfaces();
        container.Bind<MetaClientHandler>().WithInterfaces();
        container.Bind<HostController>().WithInterfaces();
        container.Bind<MetaServerInitController>().WithInterfaces().Lazy();
        container.Bind<PlayerPublicDataController>().WithInterfaces().Lazy();
        container.Bind<PrefsStorageController>().WithInterfaces().Lazy();

        // The player.
        container.Bind<Player>();
        container.Bind(_ => NewConfig());
        container.Bind<InitialGameScene>();

        container.Bind<TimerController>().WithInterfaces();
        container.Bind<VideoProductionMode>().WithInterfaces();
    }

    static DynamicConfig NewConfig()
    {
        var config = new DynamicConfig();
        config.Initialize();
        return config;
    }
}
