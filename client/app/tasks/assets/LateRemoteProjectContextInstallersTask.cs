namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Core;
using Korvo.Engine;

/// <summary>Adds the project services that need downloaded content.</summary>
public sealed class LateRemoteProjectContextInstallersTask(GameMessenger gameMessenger, Container container)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        container.Install<ModelSettingsInstaller>(); // Its services need downloaded content.
        container.Start(); // Only starts the services that were just added.
        TaskComplete();
    }
}
