namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// A page of the web platform. The desktop has no web view, so the page goes to the player's browser and this window
/// says so.
/// </summary>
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
        if (_cache.GetData<string>(AddressCacheName) is { Length: > 0 } address)
            Device.OpenUrl(address);
    }
}
