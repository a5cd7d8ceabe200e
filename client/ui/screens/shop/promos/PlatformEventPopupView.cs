namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;
using Korvo.PlatformEventService;
using Korvo.Settings;

/// <summary>A banner of the web platform in its large form.</summary>
public sealed class PlatformEventPopupView : BaseWindow
{
    const string OpenBannerLink = "OpenBannerLink";

    CacheDataController _cacheDataController;
    HostController _hostController;
    MetaServerToken _metaServerToken;
    SpecialReactiveProperty<GameConfig> _gameConfig;

    [Inject]
    void Construct(
        CacheDataController cache,
        HostController hostController,
        MetaServerToken token,
        SpecialReactiveProperty<GameConfig> gameConfig
    )
    {
        _cacheDataController = cache;
        _hostController = hostController;
        _metaServerToken = token;
        _gameConfig = gameConfig;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        Listen(OpenBannerLink, OpenLink);
    }

    /// <summary>
    /// A whole address is opened as it is, and never gets the player's token; a path leads to the web platform.
    /// </summary>
    void OpenLink()
    {
        string link = _cacheDataController
            .GetData<PlatformInGameEvent>(UIConst.SELECTED_IN_GAME_EVENT_CACHE_NAME)
            ?.Button.ButtonUrlLink;
        if (string.IsNullOrEmpty(link))
            return;
        Device.OpenUrl(
            link.Contains("://")
                ? link
                : PlatformLink.Make(_hostController.CurrentConnectData, _metaServerToken.Token, link, _gameConfig.Value)
        );
        GameEventMessage.SendBack(Object);
    }
}
