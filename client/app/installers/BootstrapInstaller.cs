namespace Korvo.App;

using Korvo.Engine;

/// <summary>Binds the service that starts the client. The boot scene has no other one.</summary>
public sealed class BootstrapInstaller : Component, IInstaller
{
    public void Install(Container container) => container.Bind<InitialManager>().WithInterfaces();
}
