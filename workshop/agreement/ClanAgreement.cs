/*
 * Compares the player's clan as each side has it, through the overloads that take the pair and the
 * turn. Both hand a name, member tuples and request ids to Tell, so equal state gives equal text.
 * The overloads for player and account stay empty, because the other two replace the defaults that
 * would call them.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Social;

/// <summary>To which clan the player belongs, what is shown of its members, and which requests wait for an answer.</summary>
sealed class ClanAgreement : IAgreement
{
    public IEnumerable<string> Known(Player player) => [];

    public IEnumerable<string> Real(Account account) => [];

    public IEnumerable<string> Known(Pair pair)
    {
        var clans = pair.Get<ClansStorage>();
        IEnumerable<ClanRequestEntity> requests = [.. clans.ReceivedRequests.Values, .. clans.SentRequests.Values];
        // The clan's requests join the player's. One that stands in both places does no harm,
        // since the two sides are compared as sets.
        if (clans.PlayerClan is { } own)
            requests = [.. requests, .. own.ReceivedRequests.Values, .. own.SentRequests.Values];
        // A client member carries the icon, but the server's tuple has the portrait's id, so the
        // icon is looked up here. Without a match the id is null and prints as nothing.
        var portraits = pair.Get<AvatarStorage>().AvailableAvatars;
        return Tell(
            clans.PlayerClan?.ClanName,
            clans.PlayerClan?.Members.Select(member =>
                (
                    member.ID,
                    member.IsLeader,
                    member.Name,
                    portraits.Find(portrait => portrait.AvatarIcon == member.Avatar)?.Id,
                    member.SquadRating
                )
            ),
            requests.Select(request => request.RequestId)
        );
    }

    public IEnumerable<string> Real(Turn turn)
    {
        var clan = turn.Clan();
        IEnumerable<JoinRequest> requests = JoinRequests.OpenFor(turn);
        // Requests to the clan count only if this account leads it.
        if (clan?.Leader == turn.Account.Id)
            requests = [.. requests, .. JoinRequests.OpenFor(turn, clan)];
        return Tell(
            clan?.NameFor(turn),
            clan?.Turns(turn)
                .Select(member => member.Account)
                .Select(member =>
                    (member.Id, member.Id == clan.Leader, member.Info.Name, member.Info.Avatar, member.SquadPower)
                ),
            requests.Select(request => request.Id)
        );
    }

    /// <summary>
    /// Without a clan both sides still say "clan " with no name, and null members add no sentences.
    /// </summary>
    static IEnumerable<string> Tell(
        string clan,
        IEnumerable<(int Id, bool Leads, string Name, string Portrait, int Power)> members,
        IEnumerable<string> requests
    ) =>
        [
            $"clan {clan}",
            .. (members ?? []).Select(member => $"clan member {member}"),
            .. requests.Select(request => $"clan request {request}"),
        ];
}
