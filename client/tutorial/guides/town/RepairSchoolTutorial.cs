/*
 * Leads the player through the school's repair by pointing at one button at a time. Opening the
 * building screen, selecting another building and progress in construction all lead to
 * UpdateState, which reads the selected house from the shared cache. If the player opens the map
 * instead, the hand shows the way out.
 */
namespace Korvo.Tutorial;

using Korvo.Const;
using Korvo.Game.Player;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Points at the button for the next step of the school's repair, on the school's screen.</summary>
public sealed class RepairSchoolTutorial : UberTutorialUnit
{
    const string Building = "BaseBuildingScreenView";

    /// <summary>
    /// Set when the building screen has finished opening, and cleared when any other node opens.
    /// Building messages that arrive elsewhere are therefore ignored.
    /// </summary>
    bool _isBuildingScreenOpened;

    protected override void Subscribe()
    {
        base.Subscribe();
        _uiMessenger.Subscribe(BUILDING_CHANGED, OnBuildingChanged);
        _uiMessenger.Subscribe(HOUSE_UPDATED, OnBuildingChanged);
    }

    protected override void Unsubscribe()
    {
        base.Unsubscribe();
        _uiMessenger.Unsubscribe(BUILDING_CHANGED, OnBuildingChanged);
        _uiMessenger.Unsubscribe(HOUSE_UPDATED, OnBuildingChanged);
    }

    // Called when the player has selected another building, or when the construction has progressed.
    void OnBuildingChanged(UIMessage message)
    {
        if (_isBuildingScreenOpened)
            UpdateState();
    }

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (message.Node == null)
            return;

        bool isOpening = message.isStarted;
        _isBuildingScreenOpened = !isOpening && message.Node.Name == BaseBuildingScreenView.NodeName;
        if (isOpening)
            HideHighlight();
        else if (_isBuildingScreenOpened)
            UpdateState();
        else if (message.Node.Name == MapNode)
            ShowCrossHighlight(); // Points at the button that closes the map.
    }

    /// <summary>
    /// The button follows the state of the house: start_create_building at first,
    /// force_upgrade_button while the upgrade runs, and finish_upgrade when it is complete. No
    /// selection, or another house, hides the hand. That test must come first, because the later
    /// cases use house without a null check.
    /// </summary>
    void UpdateState()
    {
        var house = _cacheDataController.GetData<CityHouse>(UIConst.SELECTED_HOUSE_CACHE_NAME);
        if (house?.ID != "house_school_0")
            HideHighlight();
        else if (house.IsUpgradeInProcess)
            ShowClickHand(Building, "force_upgrade_button", TapInterval, angle: 215);
        else if (house.IsUpgradeComplete)
            ShowClickHand(Building, "finish_upgrade", TapInterval, angle: 215);
        else
            ShowClickHand(
                Building,
                "start_create_building",
                TapInterval,
                offset: new(-50, 0),
                angle: 260,
                setBlocker: false,
                ignoredObjects: null
            );
    }
}
