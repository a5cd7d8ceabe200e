namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Net;
using Korvo.PlatformEventService;

/// <summary>Shows the large version of a banner of the web platform.</summary>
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
        Subscribe(OpenBannerLink, OpenLink);
    }

    /// <summary>
    /// Opens the link of the banner. A full address is opened without the player's token; a path is on the platform.
    /// </summary>
    void OpenLink()
    {
        string link = _cacheDataController
            .GetData<PlatformInGameEvent>(UIConst.SELECTED_IN_GAME_EVENT_CACHE_NAME)
            ?.Button.ButtonUrlLink;
        if (string.IsNullOrEmpty(link))
            return;

        bool isFullAddress = link.Contains("://");
        Device.OpenUrl(isFullAddress ? link : _site.GetLink(link));
        GameEventMessage.SendBack(Object);
    }
}
