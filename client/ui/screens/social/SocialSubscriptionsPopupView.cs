namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Social;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The game's pages elsewhere, with what the first visit to each brings.</summary>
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
        Listen(MEDIA_CLICK, () => _pages.Open(_cache.GetData<SocialMediaItem>(UIConst.SELECTED_MEDIA_CACHE_NAME)));
        base.PrepareShow();
    }

    public void NewsClick() => _pages.OpenNews(_socialMedia.NewsSocialItem);
}
