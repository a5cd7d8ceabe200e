namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The best players of the whole ladder, with the player's own line in sight.</summary>
public sealed class LeaderboardPopupView : BaseWindow
{
    [Authored("rows")]
    GridCarouselDataView _leaderboardCarousel;

    CacheDataController _cache;
    TabStorage _tabStorage;
    LadderStorage _ladderStorage;

    [Inject]
    void Construct(CacheDataController cache, TabStorage tabStorage, LadderStorage ladderStorage)
    {
        _cache = cache;
        _tabStorage = tabStorage;
        _ladderStorage = ladderStorage;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        Listen(MAIN_CATEGORY_SELECTED, OnCategorySelected);
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        var (rows, own) = (
            _ladderStorage.LeaderboardData.TopLeaderboard,
            _ladderStorage.LeaderboardData.PlayerLeaderboardRow
        );
        if (own != null && rows.FindIndex(row => row.PlayerId == own.PlayerId) is >= 0 and var place)
            _leaderboardCarousel.ScrollToElement(rows[place], place, isInstant: true);
    }

    void OnCategorySelected()
    {
        _tabStorage.LeaderboardData.SelectedCategory = _cache.GetData<LeaderboardCategory>(
            UIConst.LEADERBOARD_SELECTED_MAIN_CATEGORY_CACHE_NAME
        );
        Raise(UPDATE_LEADERBOARD_UI);
    }
}
