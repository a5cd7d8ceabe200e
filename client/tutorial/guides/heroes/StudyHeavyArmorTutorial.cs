/*
 * Keeps the click hand on the research screen in step with the technology that the shared cache
 * holds as selected. Opening the screen and the three UI messages all lead to UpdateState, which
 * ignores the message and reads the cache again. It then chooses between the tree and the start
 * button.
 */
namespace Korvo.Tutorial;

using Korvo.Const;
using Korvo.Game.Technology;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Points at the research for heavy armour: first in the tree, then at the button that starts it.</summary>
public sealed class StudyHeavyArmorTutorial : UberTutorialUnit
{
    const string ResearchView = "TechnologyScreenView";
    const string Technology = "tech_heavy_armor";
    /// <summary>
    /// Subscribe and Unsubscribe both loop over this array, so a message added here is also removed
    /// at the end.
    /// </summary>
    static readonly string[] Messages = ["TechnologySidePanelShowed", "TechnologySidePanelHidden", TECHNOLOGY_SELECTED];

    protected override void Subscribe()
    {
        base.Subscribe();
        foreach (string message in Messages)
            _uiMessenger.Subscribe(message, OnTechnologyMessage);
    }

    protected override void Unsubscribe()
    {
        base.Unsubscribe();
        foreach (string message in Messages)
            _uiMessenger.Unsubscribe(message, OnTechnologyMessage);
    }

    void OnTechnologyMessage(UIMessage message) => UpdateState();

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (message.Node == null)
            return;
        if (message.isStarted)
            HideHighlight();
        else if (message.Node.Name == TechnologyScreenView.NodeName)
            UpdateState();
    }

    void UpdateState()
    {
        var selected = _cacheDataController.GetData<TechnologyItem>(UIConst.SELECTED_TECHNOLOGY_CACHE_NAME);
        // Only the first id counts. With nothing selected the whole chain gives null, which
        // differs from Technology, so the hand goes to the tree.
        bool isSelected = selected?.GetId().FirstOrDefault() == Technology;
        if (isSelected)
        {
            ShowClickHand(
                ResearchView,
                "level_up_button",
                TapInterval,
                offset: new(-50, 0),
                angle: 250,
                setBlocker: false,
                ignoredObjects: null
            );
            return;
        }

        string name = "technology_tree_technology_" + Technology;
        WaitForObject(ResearchView, name, () => ShowClickHand(ResearchView, name, TapInterval, angle: 0));
    }
}
