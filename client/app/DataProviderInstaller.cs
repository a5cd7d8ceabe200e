/*
 * Registers the data sources, then DataProvider and ContextController, directly in the project's
 * container. Unlike the services that CommonInstaller collects, these bindings pass through no
 * ServiceOrder and have no number there. ClientApplication runs this installer whenever it
 * recreates the services, after CommonInstaller and CommonGameInstaller and before it starts the
 * container. It keeps no state of its own, so each restart binds the same set to a new container.
 */
namespace Korvo.App;

using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Binds the data sources with which data paths can start. Add the source of a new model here.</summary>
public sealed class DataProviderInstaller : IInstaller
{
    /// <summary>
    /// Only binds and resolves nothing. A source may therefore depend on a service that a later
    /// installer binds, such as SocialInstaller, because ClientApplication resolves its first
    /// service after all installers have run.
    /// </summary>
    public void Install(Container container)
    {
        // This block has one form for each source: WithInterfaces, so that it can be requested by
        // interface and not only by its class, and Lazy, so that binding it does not require
        // creating it at the start. A new source needs the same two calls to behave like its
        // neighbours.
        container.Bind<DynamicConfigSource>().WithInterfaces().Lazy();
        container.Bind<PlayerSource>().WithInterfaces().Lazy();
        container.Bind<RewardModelSource>().WithInterfaces().Lazy();
        container.Bind<CacheSource>().WithInterfaces().Lazy();
        container.Bind<ChatSource>().WithInterfaces().Lazy();
        container.Bind<ChannelsSource>().WithInterfaces().Lazy();
        container.Bind<ReplayListSource>().WithInterfaces().Lazy();
        container.Bind<SettingsSource>().WithInterfaces().Lazy();
        container.Bind<NotificationControllerSource>().WithInterfaces().Lazy();
        container.Bind<FlyResourcesControllerSource>().WithInterfaces().Lazy();
        container.Bind<QuestDataSource>().WithInterfaces().Lazy();
        // Binds the source only. PlayerStatisticsStorage itself is bound in AccountServices, as
        // are SocialMediaStorage and SocialAuthStorage, whose sources follow below.
        container.Bind<PlayerStatisticsStorageSource>().WithInterfaces().Lazy();
        container.Bind<AchievementsStorageSource>().WithInterfaces().Lazy();
        container.Bind<MailStorageSource>().WithInterfaces().Lazy();
        container.Bind<PvPMatchmakingModelSource>().WithInterfaces().Lazy();
        container.Bind<RuneControllerSource>().WithInterfaces().Lazy();
        container.Bind<EnchantsControllerSource>().WithInterfaces().Lazy();
        container.Bind<ShopStorageSource>().WithInterfaces().Lazy();
        container.Bind<FriendStorageSource>().WithInterfaces().Lazy();
        container.Bind<OfferStorageSource>().WithInterfaces().Lazy();
        container.Bind<SocialMediaStorageSource>().WithInterfaces().Lazy();
        container.Bind<SocialAuthStorageSource>().WithInterfaces().Lazy();
        container.Bind<TabStorageSource>().WithInterfaces().Lazy();
        container.Bind<ItemRequestsStorageSource>().WithInterfaces().Lazy();
        container.Bind<OtherPlayerInfoModelSource>().WithInterfaces().Lazy();
        container.Bind<AvatarStorageSource>().WithInterfaces().Lazy();
        container.Bind<TowerStorageSource>().WithInterfaces().Lazy();
        container.Bind<LabyrinthControllerSource>().WithInterfaces().Lazy();
        container.Bind<SkinStorageSource>().WithInterfaces().Lazy();
        container.Bind<SpellStorageSource>().WithInterfaces().Lazy();
        container.Bind<ElementsVisibilitySource>().WithInterfaces().Lazy();
        container.Bind<PlayerLimitsSource>().WithInterfaces().Lazy();
        container.Bind<EmoticonsStorageSource>().WithInterfaces().Lazy();
        container.Bind<CitizensStorageSource>().WithInterfaces().Lazy();
        container.Bind<GrindBattlesStorageSource>().WithInterfaces().Lazy();
        container.Bind<PlayerPrefsStorageSource>().WithInterfaces().Lazy();
        container.Bind<PremiumStorageSource>().WithInterfaces().Lazy();
        container.Bind<DailyMissionsControllerSource>().WithInterfaces().Lazy();
        container.Bind<SmallQuestsControllerSource>().WithInterfaces().Lazy();
        container.Bind<PublicPlayerSource>().WithInterfaces().Lazy();
        container.Bind<AidRequestsConrollerSource>().WithInterfaces().Lazy();
        container.Bind<InvestmentsConrollerSource>().WithInterfaces().Lazy();
        container.Bind<PlayerSelectorSource>().WithInterfaces().Lazy();
        container.Bind<ClansStorageSource>().WithInterfaces().Lazy();
        container.Bind<ClanLogoStorageSource>().WithInterfaces().Lazy();
        container.Bind<MiniGameRequestsStorageSource>().WithInterfaces().Lazy();
        container.Bind<SpellsScreenSource>().WithInterfaces().Lazy();
        container.Bind<LadderStorageSource>().WithInterfaces().Lazy();

        // Not lazy, in contrast to the sources above.
        container.Bind<DataProvider>().WithInterfaces();
        // Bound without its interfaces, so it has to be requested by its class.
        container.Bind<ContextController>();
        // The one source here without Lazy. Moving it into the block above and giving it the same
        // form would change when it is created.
        container.Bind<InGameEventsStorageSource>().WithInterfaces();
    }
}
