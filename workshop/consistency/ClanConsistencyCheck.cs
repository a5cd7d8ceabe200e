/*
 * Reduces the clan data of client and server to the same tuples and lets DescribeClan turn them
 * into text, which ConsistencyCheck compares as sets. Membership, the player's personal requests
 * and the clan's candidates are gathered in the overloads for ClientServerPair and Turn, and those
 * for Player and Account return nothing. Since a whole tuple forms one line, a single differing
 * field shows up as two differences, one for each side.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Social;

/// <summary>
/// Checks that client and server agree on the player's clan, its members, and all open invitations and requests to
/// join.
/// </summary>
sealed class ClanConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> DescribeClientState(Player player) => [];

    public IEnumerable<string> DescribeServerState(Account account) => [];

    public IEnumerable<string> DescribeClientState(ClientServerPair pair)
    {
        var clans = pair.GetService<ClansStorage>();
        var own = clans.PlayerClan;
        var portraits = pair.GetService<AvatarStorage>().AvailableAvatars;
        // Received and sent requests are merged, so a request that one side files under the wrong
        // direction is not noticed.
        IEnumerable<PersonalClanRequestEntity> requests =
        [
            .. clans.ReceivedRequests.Values,
            .. clans.SentRequests.Values,
        ];
        // Candidates hang on the clan itself, so without a clan there are none.
        IEnumerable<MyClanJoinRequestEntity> candidates =
            own == null ? [] : [.. own.ReceivedRequests.Values, .. own.SentRequests.Values];
        return DescribeClan(
            own?.ClanName,
            own?.Members.Select(member =>
                (member.ID, member.IsLeader, member.Name, FindPortraitId(member.Avatar), member.SquadRating)
            ),
            requests.Select(one => (one.RequestId, one.ClanName, one.ClanShortName, one.InviterName)),
            candidates.Select(one =>
                (one.RequestId, one.CandidateName, FindPortraitId(one.CandidateAvatar), one.CandidateSquadRating)
            )
        );

        // The client's members and candidates carry the icon of a portrait, but the server's carry
        // its id, so the icon is translated before the comparison. An icon that is not among the
        // available portraits gives null, which appears as an empty field.
        string FindPortraitId(string icon) => portraits.Find(portrait => portrait.AvatarIcon == icon)?.Id;
    }

    public IEnumerable<string> DescribeServerState(Turn turn)
    {
        // Null without a clan. The name and the members then become null as well, and DescribeClan
        // writes an empty name and no members, just as for the client.
        var clan = turn.FindClan();
        var all = JoinRequests.GetJoinRequests(turn);
        var requests = GetOpenRequests(all.PersonalReceivedRequests, all.PersonalSentRequests);
        var candidates = GetOpenRequests(all.СlanReceivedRequests, all.СlanSentRequests);
        return DescribeClan(
            clan?.GetName(turn),
            clan?.GetMembers(turn)
                .Select(member => member.Account)
                .Select(member =>
                    (member.Id, member.Id == clan.Leader, member.Info.Name, member.Info.Avatar, member.SquadPower)
                ),
            requests.Select(one => (one.RequestId, one.ClanName, one.ClanShortName, one.InviterName)),
            candidates.Select(one => (one.RequestId, one.CandidateName, one.CandidateAvatar, one.CandidateSquadRating))
        );

        // The server's lists may also hold requests that are no longer open. These are filtered
        // out, since the client is expected to show open ones alone.
        static IEnumerable<T> GetOpenRequests<T>(List<T> received, List<T> sent)
            where T : BaseJoinRequestDTO =>
            received.Concat(sent).Where(request => request.RequestStatus == ClanRequestJoinStatus.OPEN);
    }

    /// <param name="requests">Open requests between the player and other clans, in both directions.</param>
    /// <param name="candidates">Open requests between the player's clan and other players, in both directions.</param>
    static IEnumerable<string> DescribeClan(
        string clan,
        IEnumerable<(int Id, bool Leads, string Name, string Portrait, int Power)> members,
        IEnumerable<(string Id, string Clan, string Tag, string Inviter)> requests,
        IEnumerable<(string Id, string Name, string Portrait, int Power)> candidates
    ) =>
        [
            $"clan {clan}",
            .. (members ?? []).Select(member => $"clan member {member}"),
            .. requests.Select(request => $"request to or from clan {request}"),
            .. candidates.Select(request => $"clan candidate {request}"),
        ];
}
