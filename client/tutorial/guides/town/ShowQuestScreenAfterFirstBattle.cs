namespace Korvo.Tutorial;

using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Opens the quests when the player is back from his first battle.</summary>
public sealed class ShowQuestScreenAfterFirstBattle : MainScreenTutorial
{
    protected override void OnMainScreen()
    {
        _uiMessenger.RaiseEvent(new UIMessage(SHOW_QUEST_SCREEN_NODE));
        base.OnMainScreen();
    }
}
