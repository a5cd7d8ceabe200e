namespace Korvo.Game.Player;

using Korvo.App;
using Korvo.Const;
using Korvo.Engine;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The game has to start again before a new land can be seen. The player was told that he goes on there, so the town
/// opens the map before anything else.
/// </summary>
public sealed class WayToNewLand(
    IPrefsStorageController prefs,
    MainScreenWaiter waiter,
    CampaignStorage campaigns,
    UIMessenger uiMessenger
) : IInitializable
{
    const int WaiterOrder = -1;

    public void Initialize()
    {
        if (prefs.GetInt(PlayerPrefsConst.IS_ON_WAY_TO_NEW_LAND) != 0)
            waiter.AddWaitElement(WaiterOrder, LeadOn, isNeedAutoRemove: true);
    }

    /// <summary>From the next start on.</summary>
    public void Begin() => prefs.SaveInt(PlayerPrefsConst.IS_ON_WAY_TO_NEW_LAND, 1);

    void LeadOn(MainScreenWaiter.MainScreenWaiterElement turn)
    {
        prefs.SaveInt(PlayerPrefsConst.IS_ON_WAY_TO_NEW_LAND, 0);
        campaigns.SelectMissionByDefault("");
        uiMessenger.Raise(SHOW_MAP_SCREEN_NODE);
        turn.Free();
    }
}
