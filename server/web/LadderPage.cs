namespace Korvo.LocalServer;

/// <summary>The ladder in the browser: the hundred best of all, or of one league.</summary>
static class LadderPage
{
    const int Shown = 100;

    [Page("GET", "/ladder")]
    static WebReply Show(GameServer server, WebRequest request)
    {
        int reader = server.Visitors.Who(request);
        return server.Act(
            0,
            turn =>
            {
                turn.Neighbours();
                var leagues = turn.Content.Rules.Ladder.Leagues.ConvertAll(league => Link(league, turn.Content));
                var lines = BestOf(turn, turn.League(request.Query("tier"))).Select(Line);
                return WebPage.Show(
                    "The ladder",
                    $"""
                    <p><a href="/ladder">All leagues</a>{leagues}</p>
                    <table><tr><th>Place</th><th>Player</th><th>Victories</th><th>Rating</th></tr>{lines}</table>
                    """
                );

                FormattableString Line(LadderPlace place, int index)
                {
                    var row = LadderRequests.Row(turn, place, index + 1);
                    string style = row.PlayerId == reader ? "good" : "";
                    return $"""<tr class="{style}"><td>{row.Place}</td><td>{row.PlayerName}</td><td>{row.Wins}</td><td>{(int)row.EloRating}</td></tr>""";
                }
            }
        );
    }

    /// <param name="league">Null means all leagues.</param>
    static IEnumerable<LadderPlace> BestOf(Turn turn, League league)
    {
        var places = turn.All<LadderPlace>();
        if (league == null)
            return places.Best(nameof(LadderPlace.Rating), Shown);
        return places
            .Where(nameof(LadderPlace.League), league.Tier.TierId)
            .OrderByDescending(place => place.Rating)
            .Take(Shown);
    }

    static FormattableString Link(League league, GameContent content) =>
        $""" · <a href="/ladder?tier={league.Tier.TierId}">{content.Text(league.Tier.TierName)}</a>""";
}
