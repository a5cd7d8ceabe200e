namespace Korvo.App;

using Korvo.Engine;

/// <summary>Binds the only service of the boot scene, which starts the client.</summary>
public sealed class BootstrapInstaller : Component, IInstaller
{
    public void Install(Container container) => container.Bind<InitialManager>().WithInterfaces();
}
