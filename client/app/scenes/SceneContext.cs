namespace Korvo.App;

using Korvo.Engine;

/// <summary>
/// Adds the services of a scene to its container. Must be on the first object of the scene, after the installers. These
/// are then injected before they bind their services, and all other components later.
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
