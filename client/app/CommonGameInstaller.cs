/*
 * Supplies the messengers that services from CommonInstaller take in their constructors, so it
 * must run before ClientApplication starts the container.
 */
namespace Korvo.App;

using Korvo.Core;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Binds the message buses of the project.</summary>
public sealed class CommonGameInstaller : IInstaller
{
    public void Install(Container container)
    {
        container.Bind<GameMessenger>();
        container.Bind<UIMessenger>();
        container.Bind<MainScreenWaiter>().WithInterfaces();
    }
}
