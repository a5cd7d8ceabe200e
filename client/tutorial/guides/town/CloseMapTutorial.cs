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
        {
            HideHighlight();
        }
        else if (message.Node.Name is "MapScreenNode" or "ActivitiesScreenNode")
        {
            // The back key leads from the map only to the choice of battles, so the cross is shown there too.
            ShowCrossHighlight();
        }
    }
}
