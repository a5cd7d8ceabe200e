namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for aid within the clan.</summary>
sealed class AidServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.Add(151, c => c.Bind<AidRequestsConroller>().WithInterfaces());
        order.Add(128, c => c.Bind<AidRequestNotificationSource>().WithInterfaces());
        order.AddLast(c => c.Bind<AidRequestEntity.Factory>());
        order.AddLast(c => c.Bind<CreateAidRequestData.Factory>());
        order.AddLast(c => c.Bind<ChooseItemsForAidRequest.Factory>());
    }
}
