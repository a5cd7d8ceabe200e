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
        order.At(44, c => c.Bind<NoPushService>().WithInterfaces().Lazy());
        order.At(44, c => c.Bind<NoHelpDesk>().WithInterfaces().Lazy());
        order.At(44, c => c.Bind<FirebasePushController>().WithInterfaces().Lazy());
        order.At(45, c => c.Bind<Helpshift>().WithInterfaces());
        order.At(46, c => c.Bind<DefaultPushNotificationsController>().WithInterfaces().Lazy());
        order.At(64, c => c.Bind<PlayerStatisticsStorage>());
        order.At(93, c => c.Bind<SocialMediaStorage>().WithInterfaces());
        order.At(94, c => c.Bind<SocialAuthStorage>());
        order.At(109, c => c.Bind<UI.BrowserNotice>().WithInterfaces());
        order.At(112, c => c.Bind<LastLoginSessionController>().WithInterfaces());
        order.At(115, c => c.Bind<RateUsService>().WithInterfaces());
        order.At(116, c => c.Bind<GuestAccountWarningService>().WithInterfaces());
        order.At(182, c => c.Bind<ForceRegistrationController>().WithInterfaces());

        order.AtEnd(c => c.Bind<AchievementItem.Factory>());
        order.AtEnd(c => c.Bind<StatisticItem.Factory>());
    }
}
