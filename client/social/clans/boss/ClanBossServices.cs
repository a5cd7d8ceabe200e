namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for the clan's boss.</summary>
sealed class ClanBossServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(132, c => c.Bind<ClanChestNotificationSource>().WithInterfaces());
        order.AddAt(187, c => c.Bind<ClanBossActivitySource>().WithInterfaces());

        order.AddLast(c => c.Bind<ClanBossActivity.Factory>());
    }
}
