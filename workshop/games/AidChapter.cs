namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>
/// The player has asked his clan for two things, and some of both has come. Three others ask too, and he has helped
/// one.
/// </summary>
sealed class AidChapter : IChapter
{
    /// <summary>After the clans.</summary>
    public int Order => 63;

    public void Middle(Turn turn) { }

    public void Late(Turn turn)
    {
        var others = turn.Clanmates().Where(member => member.Account.Id != turn.Account.Id).ToList();
        string planks = Ask(turn, "plank", 40);
        string crystals = Ask(turn, "crystal", 3);
        Give(others[0], planks, "plank", 17);
        Give(others[1], planks, "plank", 9);
        Give(others[2], crystals, "crystal", 1);
        string steel = Ask(others[1], "steel", 4);
        Ask(others[0], "herb", 30);
        Ask(others[2], "leather", 6);
        Give(turn, steel, "steel", 1);
    }

    static string Ask(Turn turn, string id, int count)
    {
        var request = new AddAidRequest { Request = ItemType.COIN.Of(id, count) };
        var reply = turn.Ask<AidInquiryResponseModel>(RemoteEventName.inquire_aid, request);
        return reply.CreatedRequest.Id;
    }

    static void Give(Turn turn, string inquiry, string id, int count)
    {
        turn.GrantBeyondLimits(ItemType.COIN.Of(id, count));
        turn.Ask(
            RemoteEventName.fill_aid_inquiry,
            new FillAidRequestModel { AidRequestId = inquiry, ItemsCount = count }
        );
    }
}
