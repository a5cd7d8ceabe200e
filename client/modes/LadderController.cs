/*
 * Sends ladder requests through one shared helper, which shows and logs server errors and passes
 * on only replies of the expected type. A full refresh is a chain: the standing is requested
 * inside the season's callback, so a failed first step also stops the second one and the closing
 * message.
 */
namespace Korvo.Game.Ladder;

using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;

/// <summary>Asks the server about the ladder.</summary>
public sealed class LadderController(LadderStorage ladderStorage, RemoteCommunication remoteCommunication, UIMessenger uiMessenger)
{
    /// <summary>The season first, then the player's standing in it; after that the message is sent.</summary>
    public void UpdateAllLadderData(Action onUpdateComplete, string eventRaising) =>
        Ask<SeasonInfoCallbackModel>(RemoteEventName.ladder_season, season =>
        {
            ladderStorage.LadderSeasonData.UpdateData(season);
            Ask<ExpandedLadderAccountModel>(RemoteEventName.ladder_player, standing =>
            {
                // Needs the leagues that the season reply has just stored. In the reverse order,
                // the player's TierId would be looked up in an outdated or empty list.
                ladderStorage.LadderPlayerData.UpdateData(standing, ladderStorage.LadderSeasonData.LadderLeagues);
                uiMessenger.RaiseEvent(new UIMessage(eventRaising));
                onUpdateComplete?.Invoke();
            });
        });

    /// <param name="onGranted">Not called after a refusal.</param>
    public void RequestChestReward(Action onGranted = null) => Ask<RemoteModel>(RemoteEventName.battle_chest_reward, _ => onGranted?.Invoke());

    void Ask<T>(RemoteEventName name, Action<T> take) where T : RemoteModel => remoteCommunication.InvokeEvent(name, new SimpleStringDto(), reply =>
    {
        if (reply.Error != ServerError.OK)
        {
            VantorLog.LogError(LogCategory.REMOTE, reply.Error);
            Error.ShowError(reply.Error);
        }
        else if (reply is T answer) take(answer);
    });
}
