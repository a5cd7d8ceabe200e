namespace Korvo.UI.Window;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Settings;
using Korvo.Settings.Content;

/// <summary>Announces something on the web platform, and leads there.</summary>
public sealed class PlatformPromoPopupView : BaseWindow
{
    [Authored("event")]
    string EventName = "";

    HostController _hostController;
    SpecialReactiveProperty<ClientConfigs> _clientConfigs;
    SpecialReactiveProperty<GameConfig> _gameConfig;
    MetaServerToken _metaServerToken;

    [Inject]
    void Construct(
        HostController hostController,
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        SpecialReactiveProperty<GameConfig> gameConfig,
        MetaServerToken token
    )
    {
        _hostController = hostController;
        _clientConfigs = clientConfigs;
        _gameConfig = gameConfig;
        _metaServerToken = token;
    }

    public void Redirect()
    {
        if (_clientConfigs.Value?.eventLinks.GetLinkById(EventName) is not { EventURL: { Length: > 0 } page })
            return;
        Device.OpenUrl(
            PlatformLink.Make(_hostController.CurrentConnectData, _metaServerToken.Token, page, _gameConfig.Value)
        );
        VantorLog.PrecreatedLogs.SendSiteOpen();
    }
}
