namespace Korvo.App;

using Korvo.Logging;

/// <summary>The project's services for analytics.</summary>
sealed class LoggingServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(42, c => c.Bind<AppsFlyerController>().WithInterfaces().Lazy());
        order.At(43, c => c.Bind<AppsflyerAccumulativeEventController>().WithInterfaces());
        order.At(45, c => c.Bind<Dev2DevController>().WithInterfaces().Lazy());
        order.At(176, c => c.Bind<OnlineServicesInitializer>().WithInterfaces());
        order.At(180, c => c.Bind<ScreenTimeAnalytics>().WithInterfaces());
        order.At(181, c => c.Bind<UserInfoAnalyticSender>().WithInterfaces());
    }
}
