namespace Korvo.App;

using Korvo.Core;
using Korvo.UI;

/// <summary>The project's services for the interface.</summary>
sealed class UIServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(26, c => c.Bind<SpecialReactiveProperty<SceneCanvas>>(_ => new()).WithInterfaces().Lazy());
        order.At(28, c => c.Bind<TransformsController>().WithInterfaces());
        order.At(59, c => c.Bind<TimeoutsStorage>());
        order.At(60, c => c.Bind<TimeoutedPopupsHandler>());
        order.At(108, c => c.Bind<NotificationController>().WithInterfaces());
        order.At(123, c => c.Bind<NotificationBadgeController>().WithInterfaces());
        order.At(168, c => c.Bind<CacheDataController>().WithInterfaces().Lazy());
        order.At(169, c => c.Bind<SpecialReactiveProperty<LoadingWindow>>(_ => new()).WithInterfaces());
        order.At(174, c => c.Bind<SpecialReactiveProperty<List<TypeEntry>>>(_ => new()));
        order.At(175, c => c.Bind<PrefabCollectionController>().WithInterfaces());

        order.AtEnd(c => c.Bind<PendingTaps>().WithInterfaces());
        order.AtEnd(c => c.Bind<CraftNotificationData.Factory>());
        order.AtEnd(c => c.Bind<MasteringSideNotificationData.Factory>());
        order.AtEnd(c => c.Bind<GrindDoubleRewardNotificationData.Factory>());
        order.AtEnd(c => c.Bind<IncreasedRarityByInvestmentNotificationData.Factory>());
    }
}
