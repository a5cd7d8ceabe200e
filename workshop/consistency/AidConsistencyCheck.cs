/*
 * Turns the aid requests of both sides into lines of text, which ConsistencyCheck compares as
 * sets, so order does not matter. The work is done in the overloads for ClientServerPair and Turn,
 * while those for Player and Account contribute nothing. Both sides share DescribeRequest, so a
 * difference in the text means a difference in the data.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Social;

/// <summary>
/// Checks that client and server agree on the open aid requests in the player's clan, and the honour that he has earned
/// by them.
/// </summary>
sealed class AidConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> DescribeClientState(Player player) => [];

    public IEnumerable<string> DescribeServerState(Account account) => [];

    public IEnumerable<string> DescribeClientState(ClientServerPair pair)
    {
        var aid = pair.GetService<AidRequestsConroller>();
        return aid
            .AidRequests.Select(request =>
                DescribeRequest(
                    request.Id,
                    request.NeedCount,
                    toCollect: request.IsMineRequest ? request.CollectCount : 0
                )
            )
            .Append($"honour {aid.GainedHonorPoints}");
    }

    public IEnumerable<string> DescribeServerState(Turn turn)
    {
        var open = turn.FindClan() is { } clan ? turn.GetAidInquiries(clan.Id) : [];
        // A fulfilled request of another player is dropped, so the client must not list it any
        // more. An own one stays even with 0 needed, for example as "for 0 more, 5 to collect".
        // Without a clan, the honour is the one line left.
        return open.Where(inquiry => inquiry.Needed > 0 || IsOwn(inquiry))
            .Select(inquiry =>
                DescribeRequest(inquiry.Id, inquiry.Needed, toCollect: IsOwn(inquiry) ? inquiry.Waiting : 0)
            )
            .Append($"honour {turn.Account.Aid.Honour}");

        bool IsOwn(AidInquiry inquiry) => inquiry.Player == turn.Account.Id;
    }

    static string DescribeRequest(string id, long needed, int toCollect) =>
        $"aid request {id} for {needed} more, {toCollect} to collect";
}
