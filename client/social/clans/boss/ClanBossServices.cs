namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for the clan's boss.</summary>
sealed class ClanBossServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // The numbers determine the order in which all services of the project are created and updated.
        order.Add(132, c => c.Bind<ClanChestNotificationSource>().WithInterfaces());
        order.Add(187, c => c.Bind<ClanBossActivitySource>().WithInterfaces());

        order.AddLast(c => c.Bind<ClanBossActivity.Factory>());
    }
}
