/*
 * Registers the interface's services by handing ServiceOrder one binding callback for each of
 * them. Most entries carry an explicit position, ascending with gaps from 26 to 175, while the
 * pending taps and the notification factories are added without one.
 */
namespace Korvo.App;

using Korvo.Core;
using Korvo.UI;

/// <summary>The project's services for the interface.</summary>
sealed class UIServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // The lambda creates the property with its parameterless constructor, so no canvas is
        // passed in at registration.
        order.AddAt(26, c => c.Bind<SpecialReactiveProperty<SceneCanvas>>(_ => new()).WithInterfaces().Lazy());
        order.AddAt(28, c => c.Bind<TransformsController>().WithInterfaces());
        order.AddAt(59, c => c.Bind<TimeoutsStorage>());
        order.AddAt(60, c => c.Bind<TimeoutedPopupsHandler>());
        order.AddAt(108, c => c.Bind<NotificationController>().WithInterfaces());
        order.AddAt(123, c => c.Bind<NotificationBadgeController>().WithInterfaces());
        order.AddAt(168, c => c.Bind<CacheDataController>().WithInterfaces().Lazy());
        order.AddAt(169, c => c.Bind<SpecialReactiveProperty<LoadingWindow>>(_ => new()).WithInterfaces());
        order.AddAt(174, c => c.Bind<SpecialReactiveProperty<List<TypeEntry>>>(_ => new()));
        order.AddAt(175, c => c.Bind<PrefabCollectionController>().WithInterfaces());

        // These entries name no position, so the order of the calls is all that this method states
        // about them.
        order.AddLast(c => c.Bind<PendingTaps>().WithInterfaces());
        order.AddLast(c => c.Bind<CraftNotificationData.Factory>());
        order.AddLast(c => c.Bind<MasteringSideNotificationData.Factory>());
        order.AddLast(c => c.Bind<GrindDoubleRewardNotificationData.Factory>());
        order.AddLast(c => c.Bind<IncreasedRarityByInvestmentNotificationData.Factory>());
    }
}
