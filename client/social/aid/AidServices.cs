namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for aid within the clan.</summary>
sealed class AidServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(151, c => c.Bind<AidRequestsConroller>().WithInterfaces());
        order.At(128, c => c.Bind<AidRequestNotificationSource>().WithInterfaces());
        order.AtEnd(c => c.Bind<AidRequestEntity.Factory>());
        order.AtEnd(c => c.Bind<CreateAidRequestData.Factory>());
        order.AtEnd(c => c.Bind<ChooseItemsForAidRequest.Factory>());
    }
}
