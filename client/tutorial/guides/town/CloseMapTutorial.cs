namespace Korvo.Tutorial;

using Korvo.UI;

/// <summary>Brings the player back from the map to the town.</summary>
public class CloseMapTutorial : MainScreenTutorial
{
    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (message.Node == null)
            return;
        if (message.isStarted)
            HideHighlight();
        // The key leads back only as far as the choice of battles.
        else if (message.Node.Name is "MapScreenNode" or "ActivitiesScreenNode")
            ShowCrossHighlight();
    }
}
