/*
 * Opens the social page that the player clicks, taking the item from the cache, and opens the news
 * page from the item in SocialMediaStorage.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Social;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Links to the game's pages on social networks. The first visit to each page is rewarded.</summary>
public sealed class SocialSubscriptionsPopupView : BaseWindow
{
    CacheDataController _cache;
    SocialPages _pages;
    SocialMediaStorage _socialMedia;

    [Inject]
    void Construct(CacheDataController cache, SocialPages pages, SocialMediaStorage socialMedia)
    {
        _cache = cache;
        _pages = pages;
        _socialMedia = socialMedia;
    }

    public override void PrepareShow()
    {
        // The cache is read at each click, not when subscribing, so the clicked item must be
        // stored before MEDIA_CLICK is raised.
        Subscribe(MEDIA_CLICK, () => _pages.Open(_cache.GetData<SocialMediaItem>(UIConst.SELECTED_MEDIA_CACHE_NAME)));
        base.PrepareShow();
    }

    public void NewsClick() => _pages.OpenNews(_socialMedia.NewsSocialItem);
}
