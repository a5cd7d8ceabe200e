namespace Korvo.Tutorial;

using Korvo.UI;

/// <summary>Points at the button for quests until the player has opened them.</summary>
public sealed class ShowQuestButtonTutorial : UberTutorialUnit
{
    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (message is { isStarted: false, Node.Name: TownNode })
            ShowClickHand("CityScreenView", "quest_button_new", TapInterval, angle: 180);
        else if (message is { isStarted: false, Node.Name: QuestsNode })
            Dispose();
        else
            HideHighlight();
    }
}
