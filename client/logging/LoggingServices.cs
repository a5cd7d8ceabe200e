namespace Korvo.App;

using Korvo.Logging;

/// <summary>The project's services for analytics.</summary>
sealed class LoggingServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(42, c => c.Bind<AppsFlyerController>().WithInterfaces().Lazy());
        order.AddAt(43, c => c.Bind<AppsflyerAccumulativeEventController>().WithInterfaces());
        order.AddAt(45, c => c.Bind<Dev2DevController>().WithInterfaces().Lazy());
        order.AddAt(176, c => c.Bind<OnlineServicesInitializer>().WithInterfaces());
        order.AddAt(180, c => c.Bind<ScreenTimeAnalytics>().WithInterfaces());
        order.AddAt(181, c => c.Bind<UserInfoAnalyticSender>().WithInterfaces());
    }
}
