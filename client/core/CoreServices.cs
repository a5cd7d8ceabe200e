namespace Korvo.App;

using Korvo.Core;
using Korvo.Core.Analytics;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Tools;

/// <summary>The project's services for content, parsing and performance statistics.</summary>
sealed class CoreServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.Add(3, c => c.Bind<ContentUpdateHelper>().WithInterfaces());
        order.Add(4, c => c.Bind<FontManager>().WithInterfaces());
        order.Add(5, c => c.Bind<ResourceCatalogSettings>().WithInterfaces());
        order.Add(15, c => c.Bind<AsyncDeserialize>().WithInterfaces());
        order.Add(18, c => c.Bind<BackgroundDownloadingManager>().Lazy());
        order.Add(24, c => c.Bind(_ => order.Root.AddComponent<DontDestroyObjectsManager>()));
        order.Add(
            177,
            c => c.Bind(_ => new SceneObject("FPSAnalytic", order.Root.Transform).AddComponent<FPSAnalytics>())
        );
        order.Add(
            178,
            c => c.Bind(_ => new SceneObject("PingAnalytics", order.Root.Transform).AddComponent<PingAnalytics>())
        );
        order.Add(
            179,
            c =>
                c.Bind(_ =>
                    new SceneObject(
                        "AsyncDeserializeAnalytics",
                        order.Root.Transform
                    ).AddComponent<AsyncDeserializeAnalytics>()
                )
        );
    }
}
