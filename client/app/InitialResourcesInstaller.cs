namespace Korvo.App;

using Korvo.Core;
using Korvo.DevTools;
using Korvo.Engine;
using Korvo.Presentation;
using Korvo.Tutorial;
using Korvo.UI;

/// <summary>Binds the canvas above all scenes, and empty properties for UI components that are created later.</summary>
public sealed class InitialResourcesInstaller : IInstaller
{
    public void Install(Container container)
    {
        BindProperty<GlobalCanvas>(container);
        BindProperty<FlyResourceSpawner>(container);
        BindProperty<Fader>(container);
        BindProperty<NotificationSpawner>(container);
        BindProperty<SideNotificationSpawner>(container);
        BindProperty<ConnectionCheckerUI>(container);
        BindProperty<TutorialObject>(container);
        BindProperty<QAConsole>(container);

        container.Bind<BackButton>().WithInterfaces();
        container.Bind<ButtonClickLog>().WithInterfaces();
        container.Bind(CreateGlobalCanvas);
    }

    static void BindProperty<T>(Container container) =>
        container.Bind<SpecialReactiveProperty<T>>(_ => new()).WithInterfaces();

    static GlobalCanvas CreateGlobalCanvas(Container container)
    {
        var canvas = new SceneObject(nameof(GlobalCanvas), null, isUi: true) { Container = container };
        Scenes.MoveObject(canvas, Scenes.Persistent);
        canvas.AddComponent<Canvas>();
        return canvas.AddComponent<GlobalCanvas>();
    }
}
