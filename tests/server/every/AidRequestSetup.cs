/*
 * Brings the attacker's account into a state in which a given request can succeed, and returns the
 * data to send with it. The functions in All run inside the attacker's turn and use GetClanmate
 * when a second member of the clan has to act. GiveAidToNewMember does the reverse and leaves
 * another player with aid to collect.
 */
namespace Korvo.Tests.Server;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>Prepares the attacker for investments and for requests for aid.</summary>
static class AidRequestSetup
{
    /// <summary>
    /// The key is the request under test. Its function changes the account as a side effect and
    /// returns the body of the request, but does not send it.
    /// </summary>
    public static readonly Dictionary<RemoteEventName, Func<Turn, IRemoteData>> All = new()
    {
        [RemoteEventName.clan_investment_donate] = turn =>
        {
            turn.Grant(ItemType.BUILD.Of("house_townhall", 6));
            turn.GrantBeyondLimits(ItemType.COIN.Of("soft", 50_000));
            return new StageInvestmentRequestDto
            {
                TemplateId = "invest_wagons",
                Type = ClanInvestmentDonationType.STAGE,
                Value = 1,
            };
        },
        [RemoteEventName.inquire_aid] = turn =>
        {
            // Called only for its side effect: afterwards the attacker is in a clan and can ask
            // for aid.
            GetClanmate(turn);
            return new AddAidRequest { Request = ItemType.COIN.Of("wood", 2) };
        },
        [RemoteEventName.fill_aid_inquiry] = turn =>
        {
            // Here the clanmate asks and the attacker is to give. He gives 1 of the 3 wood, so the
            // inquiry stays open for 2 more.
            var wish = GetClanmate(turn)
                .ExecuteRequest<AidInquiryResponseModel>(
                    RemoteEventName.inquire_aid,
                    new AddAidRequest { Request = ItemType.COIN.Of("wood", 3) }
                );
            return new FillAidRequestModel
            {
                AidRequestId = wish.CreatedRequest.Id,
                ItemsCount = 1,
                ItemType = ItemType.COIN,
                ItemsTemplateId = "wood",
            };
        },
        [RemoteEventName.collect_aid_inquiry] = turn =>
        {
            // The roles are the other way round: the attacker asks, and the clanmate fills the
            // whole inquiry of 3, so that there is something to collect.
            var mate = GetClanmate(turn);
            var wish = turn.ExecuteRequest<AidInquiryResponseModel>(
                RemoteEventName.inquire_aid,
                new AddAidRequest { Request = ItemType.COIN.Of("wood", 3) }
            );
            // The clanmate has to own the wood before he can give it away.
            mate.GrantBeyondLimits(ItemType.COIN.Of("wood", 3));
            mate.ExecuteRequest(
                RemoteEventName.fill_aid_inquiry,
                new FillAidRequestModel { AidRequestId = wish.CreatedRequest.Id, ItemsCount = 3 }
            );
            return new AidInquiryCollectRequestModel { Inquiries = [wish.CreatedRequest.Id] };
        },
    };

    /// <summary>
    /// Adds a player to the attacker's clan, if he has one. The new member has received aid that he has not collected.
    /// </summary>
    public static void GiveAidToNewMember(Turn turn, Turn newMember)
    {
        // Without a clan there is nobody to exchange aid with, so the new member stays as he is.
        if (turn.FindClan() is not { } clan)
            return;
        // Has to come before the inquiry, which is answered by a member of the same clan.
        newMember.JoinClan(clan);
        var wish = newMember.ExecuteRequest<AidInquiryResponseModel>(
            RemoteEventName.inquire_aid,
            new AddAidRequest { Request = ItemType.COIN.Of("wood", 3) }
        );
        // Gives 2 of the 3 wood. Nothing collects them here, so they remain waiting for the new
        // member.
        turn.ExecuteRequest(
            RemoteEventName.fill_aid_inquiry,
            new FillAidRequestModel { AidRequestId = wish.CreatedRequest.Id, ItemsCount = 2 }
        );
    }

    /// <summary>Returns another member of the clan. If the attacker has no clan, he joins one first.</summary>
    static Turn GetClanmate(Turn turn)
    {
        turn.CreateMissingNeighbourClans();
        if (turn.FindClan() == null)
            turn.ExecuteRequest(
                RemoteEventName.clan_join,
                new ClanJoinRequestModel { Candidate = turn.Account.Id, ClanId = "clan_kettles" }
            );
        // First throws if the attacker is the only member of his clan.
        return turn.GetClanMembers().First(member => member.Account.Id != turn.Account.Id);
    }
}
