namespace Korvo.App;

using Korvo.Engine;

/// <summary>
/// Gives a scene its services. It stands in the scene's first object, after the installers of the same object; so all other
/// components find the services when they are injected. The scenes of one place share a container, which ends with the last of them.
/// </summary>
public sealed class SceneContext : Component
{
    [Inject]
    void Install(Container project)
    {
        Object.Scene.Container = FindPlace() ?? new Container(Game.Project);
        foreach (var installer in Object.GetDown<IInstaller>()) installer.Install(Object.Scene.Container);
    }

    /// <summary>Services begin their work when everything in the scene exists.</summary>
    protected override void Started() => Object.Scene.Container.Start();

    protected override void Destroyed()
    {
    }

    static Container FindPlace() => Scenes.All.FirstOrDefault(scene => scene.IsLoaded && scene.Container != null)?.Container;
}
