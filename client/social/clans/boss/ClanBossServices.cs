namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for the clan's boss.</summary>
sealed class ClanBossServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(132, c => c.Bind<ClanChestNotificationSource>().WithInterfaces());
        order.At(187, c => c.Bind<ClanBossActivitySource>().WithInterfaces());

        order.AtEnd(c => c.Bind<ClanBossActivity.Factory>());
    }
}
