namespace Korvo.App;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Settings;
using Korvo.Settings.Content;
using Korvo.Tasks;
using Korvo.UI;
using Korvo.Tools;

/// <summary>
/// The services of the project, which live from one start to the next restart. They work in this order every frame:
/// parsed answers are handed over, requests sent, events dispatched.
/// </summary>
public sealed class CommonInstaller : IInstaller
{
    public void Install(Container container)
    {
        var root = new SceneObject("Project") { Container = container };
        Scenes.Move(root, Scenes.Persistent);

        // Configuration and content; the start fills the holders.
        container.Bind<ContentUpdateHelper>().WithInterfaces();
        container.Bind<ResourceCatalogSettings>().WithInterfaces();
        container.Bind<SpecialReactiveProperty<GameConfig>>(_ => new()).Lazy();
        container.Bind<SpecialReactiveProperty<AvatarConfig>>(_ => new()).Lazy();
        container.Bind<SpecialReactiveProperty<ClientConfigs>>(_ => new()).Lazy();

        container.Bind<AsyncDeserialize>().WithInterfaces();
        container.Bind<BackgroundDownloadingManager>().Lazy();
        container.Bind<TaskFactory>();
        container.Bind<ProgressProvider>();
        container.Bind(_ => root.Add<DontDestroyObjectsManager>());
        container.Bind<ClientLogicFactory>("Project");
        container.Bind<SpecialReactiveProperty<EnvironmentType>>(_ => new()).Lazy();

        // The connection.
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

        container.Bind<ClientSettingsController>().WithInterfaces();
        container.Bind<PerformanceController>().WithInterfaces();
        container.Bind<TimerController>().WithInterfaces();
        container.Bind(_ => new SceneObject("AsyncDeserializeAnalytics", root.Transform).Add<AsyncDeserializeAnalytics>());
        container.Bind<VideoProductionMode>().WithInterfaces();

        // The interface.
        container.Bind<CacheDataController>().WithInterfaces();
        container.Bind<SpriteController>().WithInterfaces();
        container.Bind<SpecialReactiveProperty<List<TypeEntry>>>(_ => new()).Lazy();
        container.Bind<PrefabCollectionController>().WithInterfaces();
    }

    static DynamicConfig NewConfig()
    {
        var config = new DynamicConfig();
        config.Initialize();
        return config;
    }
}
