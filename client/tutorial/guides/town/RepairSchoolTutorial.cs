namespace Korvo.Tutorial;

using Korvo.Const;
using Korvo.Game.Player;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Points, on the school's own screen, at whatever its repair needs next.</summary>
public sealed class RepairSchoolTutorial : UberTutorialUnit
{
    const string Building = "BaseBuildingScreenView";

    protected override void Subscribe()
    {
        base.Subscribe();
        _uiMessenger.Subscribe(BUILDING_CHANGED, OnBuildingChanged);
    }

    protected override void Unsubscribe()
    {
        base.Unsubscribe();
        _uiMessenger?.Unsubscribe(BUILDING_CHANGED, OnBuildingChanged);
    }

    void OnBuildingChanged(UIMessage message) => UpdateState();

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (message.Node == null) return;
        if (message.isStarted) HideHighlight();
        else if (message.Node.Name == "BaseBuildingScreenNode") UpdateState();
        else if (message.Node.Name == "MapScreenNode") ShowCrossHighlight();
    }

    void UpdateState()
    {
        var house = _cacheDataController.GetData<CityHouse>(UIConst.SELECTED_HOUSE_CACHE_NAME);
        if (house?.ID != "house_school_0") HideHighlight();
        else if (house.IsUpgradeInProcess) ShowClickHand(Building, "force_upgrade_button", 3, 215);
        else if (house.IsUpgradeComplete) ShowClickHand(Building, "finish_upgrade", 3, 215);
        else ShowClickHand(Building, "start_create_building", 3, new(-50, 0), 260, false, null);
    }
}
