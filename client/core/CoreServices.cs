/*
 * Registers this subsystem's services in a start order that it shares with the others. AddTo hands
 * each binding to the ServiceOrder with a position number. Plain classes are bound by type, while
 * components are bound through a factory that attaches them to a scene object.
 */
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
        order.AddAt(3, c => c.Bind<ContentUpdateHelper>().WithInterfaces());
        order.AddAt(4, c => c.Bind<FontManager>().WithInterfaces());
        order.AddAt(5, c => c.Bind<ResourceCatalogSettings>().WithInterfaces());
        // The parser hands over its results only in Tick, so it must be bound with its interfaces,
        // or no callback for a parsed text would run.
        order.AddAt(15, c => c.Bind<AsyncDeserialize>().WithInterfaces());
        order.AddAt(18, c => c.Bind<BackgroundDownloadingManager>().Lazy());
        // Sits on the root object itself, while each analytics component below gets a named object
        // of its own under the root.
        order.AddAt(24, c => c.Bind(_ => order.Root.AddComponent<DontDestroyObjectsManager>()));
        order.AddAt(
            177,
            c => c.Bind(_ => new SceneObject("FPSAnalytic", order.Root.Transform).AddComponent<FPSAnalytics>())
        );
        order.AddAt(
            178,
            c => c.Bind(_ => new SceneObject("PingAnalytics", order.Root.Transform).AddComponent<PingAnalytics>())
        );
        order.AddAt(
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
