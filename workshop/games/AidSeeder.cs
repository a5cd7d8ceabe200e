namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>
/// The player has two open requests for aid in his clan, both partly fulfilled. Three other members have requests too,
/// and he has helped one of them.
/// </summary>
sealed class AidSeeder : ISeeder
{
    /// <summary>After <see cref="ClanSeeder"/>.</summary>
    public int Order => 63;

    public void SeedMiddleGame(Turn turn) { }

    public void SeedLateGame(Turn turn)
    {
        var others = turn.GetClanMembers().Where(member => member.Account.Id != turn.Account.Id).ToList();
        string planks = RequestAid(turn, "plank", 40);
        string crystals = RequestAid(turn, "crystal", 3);
        GiveAid(others[0], planks, "plank", 17);
        GiveAid(others[1], planks, "plank", 9);
        GiveAid(others[2], crystals, "crystal", 1);
        string steel = RequestAid(others[1], "steel", 4);
        RequestAid(others[0], "herb", 30);
        RequestAid(others[2], "leather", 6);
        GiveAid(turn, steel, "steel", 1);
    }

    static string RequestAid(Turn turn, string id, int count)
    {
        var request = new AddAidRequest { Request = ItemType.COIN.Of(id, count) };
        var reply = turn.ExecuteRequest<AidInquiryResponseModel>(RemoteEventName.inquire_aid, request);
        return reply.CreatedRequest.Id;
    }

    static void GiveAid(Turn turn, string requestId, string id, int count)
    {
        turn.GrantBeyondLimits(ItemType.COIN.Of(id, count));
        turn.ExecuteRequest(
            RemoteEventName.fill_aid_inquiry,
            new FillAidRequestModel { AidRequestId = requestId, ItemsCount = count }
        );
    }
}
