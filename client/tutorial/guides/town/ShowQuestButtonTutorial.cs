namespace Korvo.Tutorial;

using Korvo.UI;

/// <summary>Points at the button for quests until the player has opened them.</summary>
public sealed class ShowQuestButtonTutorial : UberTutorialUnit
{
    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (message is { isStarted: false, Node.Name: "TownScreenNode" })
            ShowClickHand("CityScreenView", "quest_button_new", TapInterval, angle: 180);
        else if (message is { isStarted: false, Node.Name: "QuestScreenNode" })
            Dispose();
        else
            HideHighlight();
    }
}
