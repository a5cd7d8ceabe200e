namespace Korvo.App;

using Citizens;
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
using Korvo.Game.InGameEvents;
using Korvo.Game.Ladder;
using Korvo.Game.Mail;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Game.Quests;
using Korvo.Game.Replay;
using Korvo.Game.Rewards;
using Korvo.Game.Shop;
using Korvo.Game.Skins;
using Korvo.Game.SmallQuests;
using Korvo.Game.Spells;
using Korvo.Game.Technology;
using Korvo.GrindBattles;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.SceneManagment;
using Korvo.Services;
using Korvo.Settings;
using Korvo.Settings.Content;
using Korvo.Settings.Models;
using Korvo.Social;
using Korvo.Tasks;
using Korvo.Tools;
using Korvo.UI;

/// <summary>
/// The services of the project, which live from one start to the next restart. They are made, and work every frame, in this order:
/// parsed answers are handed over, requests sent, events dispatched, tutorials continued.
/// </summary>
public sealed class CommonInstaller : IInstaller
{
    public void Install(Container container)
    {
        var root = new SceneObject("Project") { Container = container };
        Scenes.Move(root, Scenes.Persistent);

        container.Bind<ExitLogic>().WithInterfaces();
        container.Bind<DeepLinkManager>().WithInterfaces();
        container.Bind<ContentUpdateHelper>().WithInterfaces();
        container.Bind<FontManager>().WithInterfaces();
        container.Bind<ResourceCatalogSettings>().WithInterfaces();
        // The start fills these holders.
        container.Bind<SpecialReactiveProperty<GameConfig>>(_ => new()).Lazy();
        container.Bind<SpecialReactiveProperty<AvatarConfig>>(_ => new()).Lazy();
        container.Bind<SpecialReactiveProperty<UISettings>>(_ => new()).Lazy();
        container.Bind<SpecialReactiveProperty<PremiumPromoCheckpointsGroupsConfig>>(_ => new()).Lazy();
        container.Bind<SpecialReactiveProperty<ModelSettings>>(_ => new()).Lazy();
        container.Bind<SpecialReactiveProperty<ClientConfigs>>(_ => new(new())).Lazy();
        container.Bind<SpecialReactiveProperty<CameraSettings>>(_ => new()).Lazy();
        container.Bind<AsyncDeserialize>().WithInterfaces();
        container.Bind<ContentSceneLoader>().WithInterfaces().Transient();
        container.Bind<SceneManager>().WithInterfaces();
        container.Bind<BackgroundDownloadingManager>().Lazy();
        container.Bind<SceneTransitor>().Lazy();
        container.Bind<SceneTransitorHelper>().Lazy();
        container.Bind<TaskFactory>();
        container.Bind<ProgressProvider>();
        container.Bind(_ => root.Add<DontDestroyObjectsManager>());
        container.Bind<ClientLogicFactory>("Project");
        container.Bind<SpecialReactiveProperty<SceneCanvas>>(_ => new()).WithInterfaces().Lazy();
        container.Bind<SpriteController>().WithInterfaces();
        container.Bind<TransformsController>().WithInterfaces();
        container.Bind<ApplicationFocusChecker>().WithInterfaces();
        container.Bind<SpecialReactiveProperty<EnvironmentType>>(_ => new()).Lazy();

        // The connection, and the services beside it.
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
        container.Bind<ConnectionChecker>().WithInterfaces();
        container.Bind<AppsFlyerController>().WithInterfaces().Lazy();
        container.Bind<AppsflyerAccumulativeEventController>().WithInterfaces();
        container.Bind<FirebasePushController>().WithInterfaces().Lazy();
        container.Bind<Dev2DevController>().WithInterfaces().Lazy();
        container.Bind<DefaultPushNotificationsController>().WithInterfaces().Lazy();
        container.Bind<NoConsentService>().WithInterfaces().Lazy();
        container.Bind<PrefsStorageController>().WithInterfaces().Lazy();

        container.Bind<ItemFactory>();
        container.Bind<TutorialController>().WithInterfaces();
        container.Bind<TimeoutsStorage>();
        container.Bind<TimeoutedPopupsHandler>();

        // The player.
        container.Bind<Player>();
        container.Bind(_ => NewConfig());
        container.Bind<QuestData>().WithInterfaces();
        container.Bind<AchievementsStorage>();
        container.Bind<RewardModel>().WithInterfaces();
        container.Bind<PrepareBattleModel>();
        container.Bind<ReplayList>();
        container.Bind<PlayerHouses>().Cached();
        container.Bind<ActivityStorage>().WithInterfaces();
        container.Bind<UnitStorage>().Cached();
        container.Bind<CraftStorage>();
        container.Bind<SkinStorage>().WithInterfaces();
        container.Bind<GrindBattlesStorage>();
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
        container.Bind<ShopStorage>();
        container.Bind<OfferStorage>();
        container.Bind<PlayerPrefsStorage>();
        container.Bind<AvatarStorage>().WithInterfaces();
        container.Bind<PlayerLimits>();
        container.Bind<PvPBattleInfo>().WithInterfaces();
        container.Bind<AccountInfoStorage>().WithInterfaces();
        container.Bind<Formulas>().WithInterfaces();

        container.Bind<ClientSettingsController>().WithInterfaces();
        container.Bind<PerformanceController>().WithInterfaces();
        container.Bind<TimerController>().WithInterfaces();
        container.Bind<NotificationController>().WithInterfaces();
        container.Bind<PersonalStoreReferncesStorage>().WithInterfaces();
        container.Bind<CitizensStorage>().WithInterfaces();
        container.Bind<InGameEventsStorage>().WithInterfaces();
        container.Bind<NotificationBadgeController>().WithInterfaces();
        container.Bind<RequirementsController>().WithInterfaces();
        container.Bind<MailController>().WithInterfaces();
        container.Bind<ShopController>().WithInterfaces();
        container.Bind<DailyMissionsController>().WithInterfaces();
        container.Bind<SmallQuestsController>().WithInterfaces();
        container.Bind<ItemHelper>().WithInterfaces();
        container.Bind<ElementsVisibility>().WithInterfaces();
        container.Bind<ChannelsData>().Lazy();
        container.Bind<ChatController>().WithInterfaces();

        // The interface.
        container.Bind<CacheDataController>().WithInterfaces().Lazy();
        container.Bind<SpecialReactiveProperty<LoadingWindow>>(_ => new()).WithInterfaces();
        container.Bind<BattleStarterController>().WithInterfaces();
        container.Bind<BattleEventsSaverController>();
        container.Bind<SpecialReactiveProperty<List<TypeEntry>>>(_ => new());
        container.Bind<PrefabCollectionController>().WithInterfaces();

        // What watches the client and reports now and then.
        container.Bind<OnlineServicesInitializer>().WithInterfaces();
        container.Bind(_ => new SceneObject("FPSAnalytic", root.Transform).Add<FPSAnalytics>());
        container.Bind(_ => new SceneObject("PingAnalytics", root.Transform).Add<PingAnalytics>());
        container.Bind(_ => new SceneObject("AsyncDeserializeAnalytics", root.Transform).Add<AsyncDeserializeAnalytics>());
        container.Bind<ScreenTimeAnalytics>().WithInterfaces();
        container.Bind<UserInfoAnalyticSender>().WithInterfaces();
        container.Bind<VideoProductionMode>().WithInterfaces();
        container.Bind<ShaderCache>().WithInterfaces();

        // The one whose profile the player looks at, and his friends.
        container.Bind<PlayerSelector>();
        container.Bind<PublicPlayer>();
        container.Bind<PlayerAccountInfo>("Public").Cached();
        container.Bind<PlayerHouses>("Public").Cached();
        container.Bind<UnitStorage>("Public").Cached();
        container.Bind<ArtifactsStorage>("Public").Cached();
        container.Bind<FriendsStorage>().WithInterfaces();
        container.Bind<ClansStorage>().WithInterfaces();

        // What models make their parts with.
        container.Bind<ItemArtifact.Factory>();
        container.Bind<SpellItem.Factory>();
        container.Bind<PlayerCurrency.Factory>();
        container.Bind<PlayerChanceCurrency.FactoryChance>();
        container.Bind<ItemSkin.Factory>();
        container.Bind<ItemSkin_clear.FactoryClear>();
        container.Bind<ExtractedResource.Factory>();
        container.Bind<ItemDye.Factory>();
        container.Bind<ItemDye_clear.FactoryClear>();
        container.Bind<ItemTransmog.Factory>();
        container.Bind<ItemTransmog_clear.FactoryClear>();
        container.Bind<ItemShieldPattern.Factory>();
        container.Bind<ItemShieldPattern_clear.FactoryClear>();
        container.Bind<CityHouse.Factory>();
        container.Bind<PlayerUnit.PlayerUnitFactory>();
        container.Bind<WorkerUnit.WorkerUnitFactory>();
        container.Bind<PlayerLevelUpData.PlayerLevelUpDataFactory>();
    }

    static DynamicConfig NewConfig()
    {
        var config = new DynamicConfig();
        config.Initialize();
        return config;
    }
}
