/*
 * Maps clan requests to functions that bring a player into the state the request needs, and then
 * return the request itself. The helpers send real requests through the same Turn, so each call
 * changes the game before the returned request is used. Asked and Mate both start from Clans, and
 * Mate also founds a clan through Found, which pays with what Plan grants.
 */
namespace Korvo.Tests.Server;

using Korvo.Game.DTO;
using Korvo.LocalServer;
using Korvo.Remote;
using static Korvo.Remote.RemoteEventName;

/// <summary>Lets the attacker join a clan, or prepares him for it.</summary>
static class ClanLeads
{
    /// <summary>
    /// Nothing is prepared until an entry is called. In clan_change_leader, Mate must stay ahead of
    /// turn.Clan().Id, because it founds the clan whose ID is then read, and initializers run in
    /// written order.
    /// </summary>
    public static readonly Dictionary<RemoteEventName, Func<Turn, IRemoteData>> All = new()
    {
        [clan_create] = Plan,
        [clan_edit] = turn =>
        {
            // An edit needs a clan to exist. The second Plan grants the price again, and its
            // result differs from the founded clan only in FullName.
            Found(turn);
            var plan = Plan(turn);
            plan.FullName = "The Broken Lids";
            return plan;
        },
        [clan_leave] = turn =>
        {
            Found(turn);
            return new SimpleStringDto();
        },
        [clan_join] = turn => new ClanJoinRequestModel
        {
            Candidate = turn.Account.Id,
            ClanId = Clans(turn).First(clan => clan.AutoJoin).Id,
        },
        [clan_search] = turn => new ClanSearchModel { Name = "the" },
        [clan_get_public_info] = turn => new ClanPublicInfoModel { ClanId = Clans(turn)[0].Id },
        [clan_join_request_change_status] = turn => new ClanRequestChangeStatusModel
        {
            RequestId = Asked(turn),
            NewStatus = "DECLINED",
        },
        [clan_decline_all_join_requests] = turn =>
        {
            // The ID is dropped, since the call only has to leave a request that can be declined.
            Asked(turn);
            return new DeclineAllJoinRequestModel { Type = "REQUEST" };
        },
        [clan_exclude] = turn => new ExcludeFromClanModel { CandidateId = Mate(turn) },
        [clan_change_leader] = turn => new ChangeClanLeaderModel { NewLeader = Mate(turn), ClanId = turn.Clan().Id },
    };

    static ClanCreateModel Plan(Turn turn)
    {
        turn.GrantBeyondLimits(turn.Config.ClanCreatePrice);
        return new()
        {
            FullName = "The Mended Pots",
            ShortName = "POTS",
            Language = "en_EN",
            Desc = "",
            PrivateDesc = "",
            Crest = new() { Patterns = [0, 0], Colors = [0, 0] },
        };
    }

    static void Found(Turn turn) => turn.ExecuteRequest(clan_create, Plan(turn));

    static List<PublicClanDTO> Clans(Turn turn) =>
        turn.ExecuteRequest<SearchClanResultModel>(
            clan_get_selection_public_info,
            new BaseClanRequestModel()
        ).SearchResult;

    static string Asked(Turn turn)
    {
        var invitations = JoinRequests.OpenFor(turn).ConvertAll(request => request.Clan);
        // Without AutoJoin, joining leaves a JoinRequest to look up below. First throws if no such
        // clan is left.
        string clan = Clans(turn).First(clan => !clan.AutoJoin && !invitations.Contains(clan.Id)).Id;
        turn.GetRecords<Clan>().Find(clan).MinimalPower = 0;
        turn.ExecuteRequest(clan_join, new ClanJoinRequestModel { Candidate = turn.Account.Id, ClanId = clan });
        return turn.GetRecords<JoinRequest>().Where(nameof(JoinRequest.Clan), clan)[0].Id;
    }

    /// <summary>Returns a neighbour who is in the attacker's clan.</summary>
    static int Mate(Turn turn)
    {
        Clans(turn);
        Found(turn);
        // A neighbour who already has a clan is passed over, as he could not simply join this one.
        var mate = turn.ForPlayer(turn.Neighbours().First(id => turn.ForPlayer(id).Clan() == null));
        mate.ExecuteRequest(
            clan_join,
            new ClanJoinRequestModel { Candidate = mate.Account.Id, ClanId = turn.Clan().Id }
        );
        // The mate has named the clan above. Here the player sends the same event as Inviter,
        // naming only the mate.
        turn.ExecuteRequest(
            clan_join,
            new ClanJoinRequestModel { Inviter = turn.Account.Id, Candidate = mate.Account.Id }
        );
        return mate.Account.Id;
    }
}
