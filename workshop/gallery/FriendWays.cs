namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

sealed class FriendWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways => new()
    {
        ["OtherPlayerScreenNode"] = game => Profile(game),
        ["OtherPlayerInvestmentsNode"] = game => Profile(game).Tap("investments"),
        ["PublicBarracksNode"] = game => Profile(game).Tap("heroes"),
        ["ShowDuelInvitePopupNode"] = Challenge,
        ["PublicHeroPopupNode"] = game => Profile(game).Tap("heroes").Tap("PublicHeroCard"),
    };

    static void Challenge(Driver game)
    {
        int player = game.Get<Player>().ID;
        game.Pair.Server.Game.Act(player, turn => turn.With(turn.Account.Circle.Friends.First(id => turn.With(id).IsAround()))
            .Ask(RemoteEventName.try_create_duel_battle, new DuelClientRequestModel { FriendId = player }));
        game.Await(() => Sight.Node == "ShowDuelInvitePopupNode", "the invitation");
    }

    static Driver Profile(Driver game) => game.Send("show_ladder_screen_node").Tap("Ranking").Tap("Visit");
}
