namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Settings;

/// <summary>Opens the page in the browser.</summary>
public sealed class PlatformRedirectComponent : PlatformClickComponent
{
    protected override void Open(GameConfig config, ConnectData connection, string token, string page)
    {
        Device.OpenUrl(PlatformLink.Make(connection, token, page, config));
        VantorLog.PrecreatedLogs.SendSiteOpen();
    }
}
