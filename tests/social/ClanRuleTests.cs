namespace Korvo.Tests.Social;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.Tests.Server;
using static Korvo.Remote.RemoteEventName;

/// <summary>The server's rules for clans, with two players and the neighbours.</summary>
public sealed class ClanRuleTests() : ServerTest(BuiltContent.Game)
{
    const string Request = "REQUEST", Invite = "INVITE", Accepted = "ACCEPTED", Declined = "DECLINED";

    static ClanCreateModel Plan(string name = "The Mended Pots", string tag = "pots", bool isOpen = false, int power = 0) => new()
    {
        FullName = name, ShortName = tag, Language = "en_EN", Crest = new() { Patterns = [0, 0], Colors = [0, 0] }, AutoJoin = isOpen, MinimalPower = power,
        Desc = "We mend.", PrivateDesc = "Soup at six.",
    };

    int IdOf(Peer player) => player.Player.ID;
    void Enrich(Peer player) => As(player, turn => turn.GrantBeyondLimits(ItemType.COIN.Of("soft", 5000)));

    /// <summary>The clan as a player was told of it last; null if he has none.</summary>
    ClanPrivateData ClanOf(Peer player)
    {
        player.News();
        return Json.Read<ClanPrivateModel>(player.Last(clan_get_member_info)).ClanPrivateInfo;
    }

    string Found(Peer player, ClanCreateModel plan = null)
    {
        Enrich(player);
        var reply = player.Ask(clan_create, plan ?? Plan());
        return reply.Error;
    }

    string Join(Peer player, string clan) => player.Ask(clan_join, new ClanJoinRequestModel { Candidate = IdOf(player), ClanId = clan }).Error;

    [Fact]
    public void Two_players_found_a_clan_and_share_it()
    {
        Assert.Equal("ok", Found(Ada));
        string id = ClanOf(Ada).Id;
        Assert.Equal("ok", Join(Bob, id));
        Assert.Null(ClanOf(Bob));
    }
}
