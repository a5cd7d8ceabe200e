namespace Korvo.App;

using Korvo.Game.Achievements;
using Korvo.Game.PlayerStatistics;
using Korvo.Services;
using Korvo.Social;

/// <summary>The project's services for sign-in, notifications, support and achievements.</summary>
sealed class AccountServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Take the place of outside services, and do nothing.
        order.AddAt(44, c => c.Bind<NoPushService>().WithInterfaces().Lazy());
        order.AddAt(44, c => c.Bind<NoHelpDesk>().WithInterfaces().Lazy());

        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(44, c => c.Bind<FirebasePushController>().WithInterfaces().Lazy());
        order.AddAt(45, c => c.Bind<Helpshift>().WithInterfaces());
        order.AddAt(46, c => c.Bind<DefaultPushNotificationsController>().WithInterfaces().Lazy());
        order.AddAt(64, c => c.Bind<PlayerStatisticsStorage>());
        order.AddAt(93, c => c.Bind<SocialMediaStorage>().WithInterfaces());
        order.AddAt(94, c => c.Bind<SocialAuthStorage>());
        order.AddAt(109, c => c.Bind<UI.BrowserNotice>().WithInterfaces());
        order.AddAt(112, c => c.Bind<LastLoginSessionController>().WithInterfaces());
        order.AddAt(115, c => c.Bind<RateUsService>().WithInterfaces());
        order.AddAt(116, c => c.Bind<GuestAccountWarningService>().WithInterfaces());
        order.AddAt(182, c => c.Bind<ForceRegistrationController>().WithInterfaces());

        // The order of these does not matter.
        order.AddLast(c => c.Bind<AchievementItem.Factory>());
        order.AddLast(c => c.Bind<StatisticItem.Factory>());
    }
}
