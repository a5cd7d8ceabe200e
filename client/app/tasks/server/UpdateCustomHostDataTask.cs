namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Core;
using Korvo.Net;

/// <summary>Uses a developer's own game server if the local region is selected.</summary>
public sealed class UpdateCustomHostDataTask(
    HostController hostController,
    ClientSettingsController clientSettings,
    GameMessenger gameMessenger
) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        var connection = hostController.CurrentConnectData;
        if (connection.IsLocal)
            connection.Realm.Host = clientSettings.CustomHostAddress;
        TaskComplete();
    }
}
