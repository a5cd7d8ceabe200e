/*
 * Reads the built-in catalogue settings again and combines their remote path with the current
 * host's CDN, so the connection data must be there first. Without built-in settings it completes
 * and changes nothing.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Net;

/// <summary>Adds the address of the content server to the catalogue's settings.</summary>
public sealed class UpdateCatalogSettingsTask(
    GameMessenger gameMessenger,
    HostController hostController,
    ResourceCatalogSettings catalogSettings
) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        if (CreateCatalogSettingsTask.ReadSettings() is { } catalog)
            catalogSettings.UpdateRemotePath(catalog.RemotePath, hostController.CurrentConnectData.Host.CDN);
        TaskComplete();
    }
}
