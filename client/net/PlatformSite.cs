namespace Korvo.Net;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Settings;

/// <summary>The web platform as the running game knows it: the player who is led there is signed in already.</summary>
public sealed class PlatformSite(
    SpecialReactiveProperty<GameConfig> gameConfig,
    HostController hostController,
    MetaServerToken metaServerToken
)
{
    /// <summary>Where the platform is; null until everything is known that an address takes.</summary>
    public HostData Host => gameConfig.Value == null ? null : hostController.CurrentConnectData?.Host;

    /// <summary>Opens a page of the platform in the browser.</summary>
    public void Open(string page)
    {
        Device.OpenUrl(AddressOf(page));
        VantorLog.PrecreatedLogs.SendSiteOpen();
    }

    /// <summary>The address of a page. It holds the player's token: never log it.</summary>
    public string AddressOf(string page) =>
        PlatformLink.Make(hostController.CurrentConnectData, metaServerToken.Token, page, gameConfig.Value);

    /// <inheritdoc cref="PlatformLink.Complete"/>
    public string Complete(string link) =>
        PlatformLink.Complete(link, hostController.CurrentConnectData, metaServerToken.Token, gameConfig.Value);

    /// <inheritdoc cref="PlatformLink.MakeWebView"/>
    public string WebViewAddress =>
        PlatformLink.MakeWebView(hostController.CurrentConnectData, metaServerToken.Token, gameConfig.Value);
}
