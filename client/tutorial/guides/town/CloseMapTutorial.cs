namespace Korvo.Tutorial;

using Korvo.UI;

/// <summary>Guides the player from the map back to the town.</summary>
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
        else if (message.Node.Name is MapNode or ActivitiesNode)
        {
            // The back button leads from the map only to the list of activities, so that screen needs the hint, too.
            ShowCrossHighlight();
        }
    }
}
