/*
 * Scrolls the top list of the ladder to the player's own row when the popup starts to show, and
 * refreshes the list when another category is selected. PrepareShow subscribes to both messages
 * before ShowAnimationStart decides whether to scroll. The two methods share _keepsPosition: a
 * profile opened during one showing sets it, and the next showing uses it up.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The best players of the ladder. The list scrolls to the player's own row.</summary>
public sealed class LeaderboardPopupView : BaseWindow
{
    public const string OpenMessage = "ShowLeaderboardPopup";

    [Authored("rows")]
    GridCarouselDataView _leaderboardCarousel;

    CacheDataController _cache;
    TabStorage _tabStorage;
    LadderStorage _ladderStorage;

    /// <summary>Whether a player's profile was opened from the list. Afterwards the list keeps its position.</summary>
    bool _keepsPosition;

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
        Subscribe(MAIN_CATEGORY_SELECTED, OnCategorySelected);
        Subscribe(NEED_GO_TO_OTHER_PLAYER_PROFILE, () => _keepsPosition = true);
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        // The flag is cleared as it is read, so it suppresses a single scroll.
        bool keepsPosition = _keepsPosition;
        _keepsPosition = false;
        if (keepsPosition)
            return;

        var ownRow = _ladderStorage.LeaderboardData.PlayerLeaderboardRow;
        if (ownRow == null)
            return;

        var rows = _ladderStorage.LeaderboardData.TopLeaderboard;
        int index = rows.FindIndex(row => row.PlayerId == ownRow.PlayerId);
        // FindIndex gives -1 for a player who is not among the top rows, and the list then stays
        // where it is.
        if (index >= 0)
            _leaderboardCarousel.ScrollToElement(rows[index], index, isInstant: true);
    }

    void OnCategorySelected()
    {
        // The category must be stored before the message is raised, so that a listener redrawing
        // the list reads the new one.
        _tabStorage.LeaderboardData.SelectedCategory = _cache.GetData<LeaderboardCategory>(
            UIConst.LEADERBOARD_SELECTED_MAIN_CATEGORY_CACHE_NAME
        );
        Raise(UPDATE_LEADERBOARD_UI);
    }
}
