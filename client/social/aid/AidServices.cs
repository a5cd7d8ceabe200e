namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for aid within the clan.</summary>
sealed class AidServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(128, c => c.Bind<AidRequestNotificationSource>().WithInterfaces());
        order.AddAt(151, c => c.Bind<AidRequestsConroller>().WithInterfaces());

        order.AddLast(c => c.Bind<AidRequestEntity.Factory>());
        order.AddLast(c => c.Bind<CreateAidRequestData.Factory>());
        order.AddLast(c => c.Bind<ChooseItemsForAidRequest.Factory>());
    }
}
