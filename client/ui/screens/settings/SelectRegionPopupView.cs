/*
 * Waits for the message that a region was selected, reads that region from the cache, applies it
 * to the current connection and goes back. The region must be in the cache before the message is
 * raised.
 */
namespace Korvo.UI.Window;

using Korvo.Engine;
using Korvo.Net;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Lets a tester choose the region of the server. For another region, the player must sign in again.</summary>
public sealed class SelectRegionPopupView : BaseWindow
{
    const string SelectedRegion = "cache_SelectedRegion";

    HostController _hostController;
    CacheDataController _cache;

    [Inject]
    void Construct(HostController hostController, CacheDataController cache)
    {
        _hostController = hostController;
        _cache = cache;
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        Subscribe(HOST_REGION_SELETED, OnHostSelected);
    }

    void OnHostSelected()
    {
        var region = _cache.GetData<HostController.RegionData>(SelectedRegion);
        // Without a cached region, the popup stays open and nothing changes.
        if (region == null)
            return;

        var connection = _hostController.CurrentConnectData;
        // Compared before SetRegion, which would otherwise make both names equal and keep the
        // token of the old region.
        bool isSame = connection.Region.Value == region.RegionName;
        connection.SetRegion(region.RegionName);
        if (!isSame)
            TokenHelper.DeleteToken();
        GameEventMessage.SendBack(Object);
    }
}
