namespace Korvo.LocalServer;

/// <summary>The ladder as a web page: the hundred best players, of all leagues or of one.</summary>
static class LadderPage
{
    const int Shown = 100;

    static readonly string[] Columns =
    [
        "page_ladder.place",
        "page_ladder.player",
        "page_ladder.victories",
        "page_ladder.rating",
    ];

    [Page("GET", "/ladder")]
    static WebReply Show(GameServer server, WebRequest request)
    {
        int reader = server.Visitors.Who(request);
        var texts = server.Visitors.TextsFor(request);
        return server.RunTurn(
            0,
            turn =>
            {
                turn.Neighbours();
                var leagues = turn.Content.Rules.Ladder.Leagues.ConvertAll(league => Link(league, texts));
                var columns = Columns.Select(column => (FormattableString)$"<th>{texts[column]}</th>");
                var lines = BestOf(turn, turn.League(request.Query("tier"))).Select(Line);
                return WebPage.Show(
                    texts,
                    texts["page_ladder.title"],
                    $"""
                    <p><a href="/ladder">{texts["page_ladder.all"]}</a>{leagues}</p>
                    <table><tr>{columns}</tr>{lines}</table>
                    """
                );

                FormattableString Line(LadderPlace place, int index)
                {
                    var row = LadderRequests.Row(turn, place, index + 1);
                    string style = row.PlayerId == reader ? "good" : "";
                    string rating = ((int)row.EloRating).ToString("N0", texts.Culture);
                    return $"""<tr class="{style}"><td>{row.Place}</td><td>{row.PlayerName}</td><td>{row.Wins}</td><td>{rating}</td></tr>""";
                }
            }
        );
    }

    /// <param name="league">Null means all leagues.</param>
    static IEnumerable<LadderPlace> BestOf(Turn turn, League? league)
    {
        var places = turn.GetRecords<LadderPlace>();
        if (league == null)
            return places.GetTop(nameof(LadderPlace.Rating), Shown);
        return places
            .Where(nameof(LadderPlace.League), league.Tier.TierId)
            .OrderByDescending(place => place.Rating)
            .Take(Shown);
    }

    static FormattableString Link(League league, Texts texts) =>
        $""" · <a href="/ladder?tier={league.Tier.TierId}">{texts[league.Tier.TierName]}</a>""";
}
