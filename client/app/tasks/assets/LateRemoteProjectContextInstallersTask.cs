namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Core;
using Korvo.Engine;

/// <summary>Adds the services that could not be bound before the content was there.</summary>
public sealed class LateRemoteProjectContextInstallersTask(GameMessenger gameMessenger, Container container)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        container.Install<ModelSettingsInstaller>();
        container.Start();
        TaskComplete();
    }
}
