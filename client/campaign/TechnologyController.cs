/*
 * Sends research requests to the server and handles the replies in one shared callback,
 * LevelupStartCallback. A level-up is announced to the UI before it is sent and again when its
 * reply arrives. Only after an accepted reply do the game's signal, the log and the analytics
 * event follow. No level is stored or changed here.
 */
namespace Korvo.Game.Controllers;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.ErrorService;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Sends the research requests. The new levels arrive with the next update of the player's state.</summary>
public sealed class TechnologyController(
    RemoteCommunication remoteCommunication,
    UIMessenger uiMessenger,
    GameMessenger gameMessenger
)
{
    public void LevelupTechnology(string technologyId, int newLevel)
    {
        uiMessenger.Raise(START_TECHNOLOGY_LEVELUP_REQUEST_SENDED);
        remoteCommunication.InvokeEvent(
            RemoteEventName.tech_learn,
            new TechnologyLevelupRequestDto { TechId = technologyId, Level = newLevel },
            reply => LevelupStartCallback(reply, technologyId, newLevel)
        );
    }

    /// <summary>Resets all research in a tree.</summary>
    [Unused]
    public void ResetTechnology(string treeName) =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.tech_reset,
            new SimpleStringDto { Data = treeName },
            reply => LevelupStartCallback(reply, tech: "", level: 0)
        );

    void LevelupStartCallback(RemoteModel reply, string tech, int level)
    {
        // Raised before the check for a refusal, so that the UI also learns of a refused request's
        // reply and does not go on waiting.
        uiMessenger.Raise(START_TECHNOLOGY_LEVELUP_REQUEST_RECEIVED);
        // ShowRefusal returns true for a refused request, which then counts neither as learned nor
        // in the statistics.
        if (Error.ShowRefusal(reply, LogCategory.REMOTE))
            return;
        gameMessenger.RaiseEvent(new TechnologyLearnSignal(tech));
        VantorLog.PrecreatedLogs.SendTechLevelUp(tech, level);
        AppsflyerAccumulativeEventController.Event("tech");
    }
}
