/*
 * Fetches statistics and investments with separate requests, which both pass through SendRequest.
 * An accepted reply is stored first, in otherPlayerModel or investmentsController, and then handed
 * to the caller. Each store keeps one player's data, so the next accepted reply of the same kind
 * replaces it.
 */
namespace Korvo.Game.Controllers;

using Korvo.ErrorService;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Requests the data for the profile of another player. The callbacks are called only after success.</summary>
public sealed class OtherPlayerController(
    OtherPlayerInfoModel otherPlayerModel,
    InvestmentsController investmentsController,
    RemoteCommunication remoteCommunication
)
{
    public void GetOtherPlayerStatsInfo(
        int otherPlayerId,
        Action<OtherPlayerStatisticsResultModel> onRequestComplete
    ) =>
        SendRequest<OtherPlayerStatisticsResultModel>(
            RemoteEventName.friends_statistics,
            new FriendPlayerRequestModel { FriendId = otherPlayerId },
            otherPlayerModel.SetOtherPlayerInfo,
            onRequestComplete
        );

    /// <summary>
    /// A reply with a null list still succeeds: SetOtherPlayerInvestments then only empties the
    /// list of the previous player.
    /// </summary>
    public void GetOtherPlayerInvestmentsInfo(int otherPlayerId, Action<ClanInvestmentsModel> onRequestComplete) =>
        SendRequest<ClanInvestmentsModel>(
            RemoteEventName.other_player_clan_investment_list,
            new OtherPlayerClanInvestmentsRequestModel { TargetId = otherPlayerId },
            reply => investmentsController.SetOtherPlayerInvestments(reply.ClanInvestments),
            onRequestComplete
        );

    void SendRequest<T>(RemoteEventName name, IRemoteData request, Action<T> onAccepted, Action<T> onComplete)
        where T : RemoteModel =>
        remoteCommunication.InvokeEvent(
            name,
            request,
            reply =>
            {
                bool isRefused = Error.ShowRefusal(reply, LogCategory.UI);
                // A reply of another type is dropped like a refused one, without a call to
                // onComplete.
                if (!isRefused && reply is T answer)
                {
                    // Runs first, so that onComplete finds the new data already stored.
                    onAccepted(answer);
                    onComplete?.Invoke(answer);
                }
            }
        );
}
