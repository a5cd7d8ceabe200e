/*
 * Raises the event for the quest screen when the step's action runs, then reports completion
 * without checking that the screen has opened.
 */
namespace Korvo.Tutorial;

using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Opens the quest screen immediately.</summary>
[Unused]
public sealed class ShowQuestScreenTutorial : UberTutorialUnit
{
    protected override void InnerAction()
    {
        base.InnerAction();
        _uiMessenger.Raise(SHOW_QUEST_SCREEN_NODE);
        RaiseCompleteSignal();
    }
}
