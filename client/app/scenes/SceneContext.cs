namespace Korvo.App;

using Korvo.Engine;

/// <summary>
/// Runs the installers of a scene, which add its services to the container. Must be on the first object of the scene,
/// after the installers. The installers are injected before they run, and all other components afterwards.
/// </summary>
public sealed class SceneContext : Component
{
    Container _container;

    [Inject]
    void RunInstallers(Container container)
    {
        _container = container;
        foreach (var installer in Object.GetComponentsInChildren<IInstaller>())
            installer.Install(container);
    }

    /// <summary>Starts the services when all objects of the scene exist.</summary>
    protected override void Started() => _container.Start();
}
