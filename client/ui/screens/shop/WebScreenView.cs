namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Shows a page of the web platform. The game has no web view, so the page opens in the browser.</summary>
public sealed class WebScreenView : BaseWindow
{
    const string AddressCacheName = "cache_Platform_URL";

    CacheDataController _cache;

    [Inject]
    void Construct(CacheDataController cache) => _cache = cache;

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        Open();
    }

    public void Open()
    {
        string address = _cache.GetData<string>(AddressCacheName);
        if (!string.IsNullOrEmpty(address))
            Device.OpenUrl(address);
    }
}
