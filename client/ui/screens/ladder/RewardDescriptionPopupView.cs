/*
 * Shows one row for each rarity that the chest of a league can contain. The league comes from the
 * cache when the show animation starts, so the code that opens the popup must put it there first.
 * The list accepts input between the end of the show animation and the start of the hide
 * animation.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Ladder;
using Korvo.Game.Player;

/// <summary>Shows the possible contents of a league's chest, and the possible rarities of its gear.</summary>
public sealed class RewardDescriptionPopupView : BasePopupView
{
    public const string OpenMessage = "ShowRewardDescriptionPopup";

    [Authored("rarities")]
    List<RarityItem> _rarityItems = [];

    [Authored("scroll")]
    ScrollView _scrollRect;
    CacheDataController _cache;
    LadderLeague _currentLeague;

    [Inject]
    void Construct(CacheDataController cache) => _cache = cache;

    protected override void ShowAnimationStart()
    {
        _scrollRect.AcceptsInput = false;
        base.ShowAnimationStart();
        InitPossibleRarities();
    }

    protected override void ShowAnimationComplete()
    {
        // Resets the horizontal position and keeps the vertical one, before the player can scroll.
        _scrollRect.NormalizedPosition = _scrollRect.NormalizedPosition with { X = 0 };
        _scrollRect.AcceptsInput = true;
        base.ShowAnimationComplete();
    }

    protected override void HideAnimationStart()
    {
        _scrollRect.AcceptsInput = false;
        base.HideAnimationStart();
    }

    void InitPossibleRarities()
    {
        _currentLeague = _cache.GetData<LadderLeague>(UIConst.SELECTED_LADDER_LEAGUE_CACHE_NAME);
        // Both limits are inclusive: with equal limits, the row of that one rarity is shown.
        // Without a league, every row is hidden.
        foreach (var item in _rarityItems)
        {
            bool isPossible =
                _currentLeague != null
                && item.Rarity >= _currentLeague.MinArtifactsRarity
                && item.Rarity <= _currentLeague.MaxArtifactsRarity;
            item.ItemObject.SetActive(isPossible);
        }
    }

    /// <summary>The row of the list for one rarity.</summary>
    public sealed class RarityItem
    {
        [Authored]
        public Rarity Rarity;

        [Authored]
        public SceneObject ItemObject;
    }
}
