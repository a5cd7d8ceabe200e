namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for aid within the clan.</summary>
sealed class AidServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // The numbers determine the order in which all services of the project are created and updated.
        order.Add(128, c => c.Bind<AidRequestNotificationSource>().WithInterfaces());
        order.Add(151, c => c.Bind<AidRequestsConroller>().WithInterfaces());

        order.AddLast(c => c.Bind<AidRequestEntity.Factory>());
        order.AddLast(c => c.Bind<CreateAidRequestData.Factory>());
        order.AddLast(c => c.Bind<ChooseItemsForAidRequest.Factory>());
    }
}
