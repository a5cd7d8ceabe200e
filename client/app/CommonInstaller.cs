namespace Korvo.App;

using DailyMissions;
using Korvo.Battle;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Analytics;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Achievements;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Game.Rewards;
using Korvo.Game.Skins;
using Korvo.Game.Spells;
using Korvo.Game.Technology;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Settings;
using Korvo.Settings.Content;
using Korvo.Social;
using Korvo.Tasks;
using Korvo.Tools;
using Korvo.UI;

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
        container.Bind<SpecialReactiveProperty<ClientConfigs>>(_ => new(new())).Lazy();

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
        container.Bind<AppsFlyerController>().WithInterfaces().Lazy();
        container.Bind<Dev2DevController>().WithInterfaces().Lazy();
        container.Bind<PrefsStorageController>().WithInterfaces().Lazy();

        // The player.
        container.Bind<ItemFactory>();
        container.Bind<Player>();
        container.Bind(_ => NewConfig());
        container.Bind<AchievementsStorage>();
        container.Bind<PlayerHouses>().Cached();
        container.Bind<ActivityStorage>().WithInterfaces();
        container.Bind<UnitStorage>().Cached();
        container.Bind<CraftStorage>();
        container.Bind<SkinStorage>().WithInterfaces();
        container.Bind<ArtifactsStorage>().Cached();
        container.Bind<TechnologyStorage>();
        container.Bind<CampaignStorage>().WithInterfaces();
        container.Bind<LadderStorage>();
        container.Bind<PvPMatchmakingModel>();
        container.Bind<SpellStorage>();
        container.Bind<FavoritesStorage>();
        container.Bind<InitialGameScene>();
        container.Bind<PlayerCurrencies>();
        container.Bind<PlayerAccountInfo>().Cached();
        container.Bind<PlayerPrefsStorage>();
        container.Bind<AvatarStorage>().WithInterfaces();
        container.Bind<PlayerLimits>();
        container.Bind<PvPBattleInfo>().WithInterfaces();
        container.Bind<AccountInfoStorage>().WithInterfaces();
        container.Bind<Formulas>().WithInterfaces();

        container.Bind<ClientSettingsController>().WithInterfaces();
        container.Bind<PerformanceController>().WithInterfaces();
        container.Bind<TimerController>().WithInterfaces();
        container.Bind<RequirementsController>().WithInterfaces();
        container.Bind<DailyMissionsController>().WithInterfaces();
        container.Bind<ItemHelper>().WithInterfaces();
        container.Bind<ElementsVisibility>().WithInterfaces();
        container.Bind<ChannelsData>().Lazy();

        // What watches the client and reports now and then.
        container.Bind<OnlineServicesInitializer>().WithInterfaces();
        container.Bind<Dev2DevAnalyticsHelper>();
        container.Bind<AppsflyerAccumulativeEventController>();
        container.Bind<UserInfoAnalyticSender>().WithInterfaces();
        container.Bind(_ => new SceneObject("FPSAnalytic", root.Transform).Add<FPSAnalytics>());
        container.Bind(_ => new SceneObject("PingAnalytics", root.Transform).Add<PingAnalytics>());
        container.Bind(_ => new SceneObject("AsyncDeserializeAnalytics", root.Transform).Add<AsyncDeserializeAnalytics>());
        container.Bind<ScreenTimeAnalytics>().WithInterfaces();
        container.Bind<VideoProductionMode>().WithInterfaces();

        // The interface.
        container.Bind<CacheDataController>().WithInterfaces();
        container.Bind<SpriteController>().WithInterfaces();
        container.Bind<SpecialReactiveProperty<List<TypeEntry>>>(_ => new()).Lazy();
        container.Bind<PrefabCollectionController>().WithInterfaces();
        container.Bind<TimeoutsStorage>();
        container.Bind<TimeoutedPopupsHandler>();
        container.Bind<RewardModel>();

        // The player, and the one whose profile he looks at.
        container.Bind<PlayerSelector>();
        container.Bind<PublicPlayer>();
        container.Bind<PlayerAccountInfo>("Public").Cached();
        container.Bind<PlayerHouses>("Public").Cached();
        container.Bind<UnitStorage>("Public").Cached();
        container.Bind<ArtifactsStorage>("Public").Cached();
        container.Bind<ClansStorage>().WithInterfaces();
        container.Bind<FriendsStorage>();

        // What models make their parts with.
        container.Bind<ItemArtifact.Factory>();
        container.Bind<SpellItem.Factory>();
        container.Bind<PlayerCurrency.Factory>();
        container.Bind<PlayerChanceCurrency.FactoryChance>();
        container.Bind<ExtractedResource.Factory>();
        container.Bind<CityHouse.Factory>();
        container.Bind<PlayerUnit.PlayerUnitFactory>();
        container.Bind<WorkerUnit.WorkerUnitFactory>();
    }

    static DynamicConfig NewConfig()
    {
        var config = new DynamicConfig();
        config.Initialize();
        return config;
    }
}
