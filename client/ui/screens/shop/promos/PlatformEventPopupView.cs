namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Net;
using Korvo.PlatformEventService;

/// <summary>A banner of the web platform in its large form.</summary>
public sealed class PlatformEventPopupView : BaseWindow
{
    const string OpenBannerLink = "OpenBannerLink";

    CacheDataController _cacheDataController;
    PlatformSite _site;

    [Inject]
    void Construct(CacheDataController cache, PlatformSite site)
    {
        _cacheDataController = cache;
        _site = site;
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
        Device.OpenUrl(link.Contains("://") ? link : _site.AddressOf(link));
        GameEventMessage.SendBack(Object);
    }
}
