namespace Korvo.Workshop;

sealed class FriendWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways => new()
    {
        ["OtherPlayerScreenNode"] = game => Profile(game),
        ["OtherPlayerInvestmentsNode"] = game => Profile(game).Tap("investments"),
        ["PublicBarracksNode"] = game => Profile(game).Tap("heroes"),
        ["PublicHeroPopupNode"] = game => Profile(game).Tap("heroes").Tap("PublicHeroCard"),
    };

    static Driver Profile(Driver game) => game.Send("show_ladder_screen_node").Tap("Ranking").Tap("Visit");
}
