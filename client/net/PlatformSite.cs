namespace Korvo.Net;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Settings;

/// <summary>Opens the web platform and creates links to it. The player is already signed in there.</summary>
public sealed class PlatformSite(
    SpecialReactiveProperty<GameConfig> gameConfig,
    HostController hostController,
    MetaServerToken metaServerToken
)
{
    /// <summary>The platform's addresses; null until the connection data and the configuration are loaded.</summary>
    public HostData Host => gameConfig.Value == null ? null : hostController.CurrentConnectData?.Host;

    /// <summary>Opens a page of the platform in the browser.</summary>
    public void Open(string page)
    {
        Device.OpenUrl(GetLink(page));
        VantorLog.PrecreatedLogs.SendSiteOpen();
    }

    /// <summary>Creates the link to a page. It contains the player's token, so never log it.</summary>
    public string GetLink(string page) =>
        PlatformLink.CreateLink(hostController.CurrentConnectData, metaServerToken.Token, page, gameConfig.Value);

    /// <inheritdoc cref="PlatformLink.Resolve"/>
    public string Resolve(string link) =>
        PlatformLink.Resolve(link, hostController.CurrentConnectData, metaServerToken.Token, gameConfig.Value);

    /// <inheritdoc cref="PlatformLink.CreateWebViewLink"/>
    public string WebViewAddress =>
        PlatformLink.CreateWebViewLink(hostController.CurrentConnectData, metaServerToken.Token, gameConfig.Value);
}
