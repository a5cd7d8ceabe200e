/*
 * Supplies the clan part of the setups that EveryRequestTests.FindSetup looks up by request name.
 * Each function plays the player's earlier steps as real requests on the given Turn, then returns
 * the request to be tested. Founding a clan, leaving a join request open and gaining a clanmate
 * are shared helpers, so the entries differ mainly in which of these they need first.
 */
namespace Korvo.Tests.Server;

using Korvo.Game.DTO;
using Korvo.LocalServer;
using Korvo.Remote;
using static Korvo.Remote.RemoteEventName;

/// <summary>Lets the attacker join a clan, or prepares him for it.</summary>
static class ClanRequestSetup
{
    /// <summary>
    /// An entry here means that the request must be accepted in the middle game, unless
    /// NeverAccepted lists it. In clan_change_leader, GetClanmateId has to run before FindClan,
    /// which would otherwise find no newly founded clan.
    /// </summary>
    public static readonly Dictionary<RemoteEventName, Func<Turn, IRemoteData>> All = new()
    {
        [clan_create] = CreateClanModel,
        [clan_edit] = turn =>
        {
            CreateClan(turn);
            var plan = CreateClanModel(turn);
            plan.FullName = "The Broken Lids";
            return plan;
        },
        [clan_leave] = turn =>
        {
            CreateClan(turn);
            return new SimpleStringDto();
        },
        [clan_join] = turn => new ClanJoinRequestModel
        {
            Candidate = turn.Account.Id,
            ClanId = SearchClans(turn).First(clan => clan.AutoJoin).Id,
        },
        [clan_search] = turn => new ClanSearchModel { Name = "the" },
        [clan_get_public_info] = turn => new ClanPublicInfoModel { ClanId = SearchClans(turn)[0].Id },
        [clan_join_request_change_status] = turn => new ClanRequestChangeStatusModel
        {
            RequestId = CreateJoinRequest(turn),
            NewStatus = "DECLINED",
        },
        [clan_decline_all_join_requests] = turn =>
        {
            CreateJoinRequest(turn);
            return new DeclineAllJoinRequestModel { Type = "REQUEST" };
        },
        [clan_exclude] = turn => new ExcludeFromClanModel { CandidateId = GetClanmateId(turn) },
        [clan_change_leader] = turn => new ChangeClanLeaderModel
        {
            NewLeader = GetClanmateId(turn),
            ClanId = turn.FindClan().Id,
        },
    };

    static ClanCreateModel CreateClanModel(Turn turn)
    {
        // Grants the price on each call, so whoever sends the model can pay for it. Setting up
        // clan_edit calls this twice and grants the price twice.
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

    static void CreateClan(Turn turn) => turn.ExecuteRequest(clan_create, CreateClanModel(turn));

    static List<PublicClanDTO> SearchClans(Turn turn) =>
        turn.ExecuteRequest<SearchClanResultModel>(
            clan_get_selection_public_info,
            new BaseClanRequestModel()
        ).SearchResult;

    static string CreateJoinRequest(Turn turn)
    {
        // Collects the clans of requests that are already open, so that the join below goes to a
        // different one.
        var invitations = JoinRequests.GetOpenRequests(turn).ConvertAll(request => request.Clan);
        string clan = SearchClans(turn).First(clan => !clan.AutoJoin && !invitations.Contains(clan.Id)).Id;
        // Must precede the join, so that the clan's minimal power cannot turn the player down.
        turn.GetRecords<Clan>().Find(clan).MinimalPower = 0;
        turn.ExecuteRequest(clan_join, new ClanJoinRequestModel { Candidate = turn.Account.Id, ClanId = clan });
        return turn.GetRecords<JoinRequest>().Where(nameof(JoinRequest.Clan), clan)[0].Id;
    }

    /// <summary>Returns a neighbour who is in the attacker's clan.</summary>
    static int GetClanmateId(Turn turn)
    {
        // The result is not used. The search runs only for its effect on the game, before the clan
        // is founded.
        SearchClans(turn);
        CreateClan(turn);
        var mate = turn.ForPlayer(turn.GetNeighbours().First(id => turn.ForPlayer(id).FindClan() == null));
        mate.ExecuteRequest(
            clan_join,
            new ClanJoinRequestModel { Candidate = mate.Account.Id, ClanId = turn.FindClan().Id }
        );
        // Completes the join from the other side: the mate applied with the clan's ID, and now the
        // player names himself as Inviter and the mate as Candidate.
        turn.ExecuteRequest(
            clan_join,
            new ClanJoinRequestModel { Inviter = turn.Account.Id, Candidate = mate.Account.Id }
        );
        return mate.Account.Id;
    }
}
