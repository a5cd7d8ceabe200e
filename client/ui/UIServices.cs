namespace Korvo.App;

using Korvo.Core;
using Korvo.UI;

/// <summary>The project's services for the interface.</summary>
sealed class UIServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.Add(26, c => c.Bind<SpecialReactiveProperty<SceneCanvas>>(_ => new()).WithInterfaces().Lazy());
        order.Add(28, c => c.Bind<TransformsController>().WithInterfaces());
        order.Add(59, c => c.Bind<TimeoutsStorage>());
        order.Add(60, c => c.Bind<TimeoutedPopupsHandler>());
        order.Add(108, c => c.Bind<NotificationController>().WithInterfaces());
        order.Add(123, c => c.Bind<NotificationBadgeController>().WithInterfaces());
        order.Add(168, c => c.Bind<CacheDataController>().WithInterfaces().Lazy());
        order.Add(169, c => c.Bind<SpecialReactiveProperty<LoadingWindow>>(_ => new()).WithInterfaces());
        order.Add(174, c => c.Bind<SpecialReactiveProperty<List<TypeEntry>>>(_ => new()));
        order.Add(175, c => c.Bind<PrefabCollectionController>().WithInterfaces());

        order.AddLast(c => c.Bind<PendingTaps>().WithInterfaces());
        order.AddLast(c => c.Bind<CraftNotificationData.Factory>());
        order.AddLast(c => c.Bind<MasteringSideNotificationData.Factory>());
        order.AddLast(c => c.Bind<GrindDoubleRewardNotificationData.Factory>());
        order.AddLast(c => c.Bind<IncreasedRarityByInvestmentNotificationData.Factory>());
    }
}
