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
            realm =>
            {
                realm.Neighbours();
                var places = realm.All<LadderPlace>();
                var chosen = realm.League(request.Query("tier"));
                var rows =
                    chosen == null
                        ? places.Best(nameof(LadderPlace.Rating), Shown)
                        :
                        [
                            .. places
                                .Where(nameof(LadderPlace.League), chosen.Tier.TierId)
                                .OrderByDescending(place => place.Rating)
                                .Take(Shown),
                        ];
                return WebPage.Show(
                    "The ladder",
                    $"""
                    <p><a href="/ladder">All leagues</a>{realm.Content.Rules.Ladder.Leagues.ConvertAll(league =>
                        Link(league, realm.Content)
                    )}</p>
                    <table><tr><th>Place</th><th>Player</th><th>Victories</th><th>Rating</th></tr>{rows.Select(
                        Line
                    )}</table>
                    """
                );

                FormattableString Line(LadderPlace place, int index)
                {
                    var row = LadderRequests.Row(realm, place, index + 1);
                    string style = row.PlayerId == reader ? "good" : "";
                    return $"""<tr class="{style}"><td>{row.Place}</td><td>{row.PlayerName}</td><td>{row.Wins}</td><td>{(int)row.EloRating}</td></tr>""";
                }
            }
        );
    }

    static FormattableString Link(League league, GameContent content) =>
        $""" · <a href="/ladder?tier={league.Tier.TierId}">{content.Text(league.Tier.TierName)}</a>""";
}
