namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The screen where the player chooses what to play: the campaign, the tower, the ladder and so on.</summary>
public sealed class ActivitiesScreenView : BaseWindow
{
    CampaignStorage _campaignStorage;
    CacheDataController _cache;
    ClansStorage _clans;

    [Inject]
    void Construct(CampaignStorage campaignStorage, CacheDataController cache, ClansStorage clans)
    {
        _clans = clans;
        _campaignStorage = campaignStorage;
        _cache = cache;
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        Subscribe(TRY_SHOW_MAP_SCREEN_NODE, ShowMap);
        Subscribe(TRY_SHOW_CLAN_BOSS, ShowClanBoss);
        // A popup over this screen sends this message, and then closes.
        Subscribe(TRY_OPEN_BARRACKS, () => RaiseAfterTransition(SHOW_BARRACKS_SCREEN));
    }

    /// <summary>
    /// Ignores the back button, because the previous screen may be the map, whose own back button opens this screen
    /// again. The player leaves with the cross.
    /// </summary>
    public override bool HandleBackButton() => true;

    void ShowMap()
    {
        if (_cache.GetData<Activity>(UIConst.SELECTED_ACTIVITY_CACHE_NAME) is not ICampagnActivity activity)
            return;
        if (activity.GetLastMissionId() is { Length: > 0 } mission)
            _campaignStorage.SetMissionToSelect(mission);
        else
            _campaignStorage.SelectMissionByDefaultWithConcreteType(activity.GetType(), activity.GetRegionName());
        Raise(SHOW_MAP_SCREEN_NODE);
    }

    void ShowClanBoss()
    {
        _clans.SelectBossTab();
        Raise(SHOW_CLAN_SCREEN_VIEW);
    }
}
