namespace Korvo.Tutorial;

using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Opens the quest screen when the player has returned from his first battle.</summary>
[Unused]
public sealed class ShowQuestScreenAfterFirstBattle : MainScreenTutorial
{
    protected override void OnMainScreenFree()
    {
        _uiMessenger.Raise(SHOW_QUEST_SCREEN_NODE);
        base.OnMainScreenFree();
    }
}
