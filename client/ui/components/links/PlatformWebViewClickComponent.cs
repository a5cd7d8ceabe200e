namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.Net;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Opens the platform inside the game, on the screen for web pages.</summary>
public sealed class PlatformWebViewClickComponent : PlatformClickComponent
{
    const string AddressCacheName = "cache_Platform_URL";

    UIMessenger _uiMessenger;
    CacheDataController _cache;

    [Inject]
    void Construct(UIMessenger uiMessenger, CacheDataController cache)
    {
        _uiMessenger = uiMessenger;
        _cache = cache;
    }

    /// <summary>Always opens the platform's start page.</summary>
    protected override void Open(PlatformSite site, string page)
    {
        _cache.AddCacheData(AddressCacheName, site.WebViewAddress);
        _uiMessenger.Raise(SHOW_WEB_SCREEN_VIEW);
        VantorLog.PrecreatedLogs.SendSiteOpen();
    }
}
