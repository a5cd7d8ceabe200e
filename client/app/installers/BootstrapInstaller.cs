namespace Korvo.App;

using Korvo.Engine;

/// <summary>The boot scene has one service: the one that starts the client.</summary>
public sealed class BootstrapInstaller : Component, IInstaller
{
    public void Install(Container container) => container.Bind<InitialManager>().WithInterfaces();
}
