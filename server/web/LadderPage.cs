/*
 * Answers "/ladder" with a table of players sorted by rating, optionally narrowed to one league by
 * the "tier" query value. The page is built inside one realm turn: GetTopPlaces picks the records,
 * and the local functions turn them into HTML with texts in the reader's language.
 */
namespace Korvo.LocalServer;

/// <summary>The ladder as a web page: the hundred best players, of all leagues or of one.</summary>
static class LadderPage
{
    const int MaxRows = 100;

    static readonly string[] Columns =
    [
        "page_ladder.place",
        "page_ladder.player",
        "page_ladder.victories",
        "page_ladder.rating",
    ];

    [Page("GET", "/ladder")]
    static WebReply GetLadderPage(GameServer server, WebRequest request)
    {
        // Null for a visitor without a session; no row then equals it, so none is highlighted.
        int? reader = server.WebSessions.FindPlayer(request);
        var texts = server.WebSessions.GetTexts(request);
        return server.RunRealmTurn(turn =>
        {
            turn.CreateMissingNeighbours();
            // Null here makes GetTopPlaces rank players of all leagues together.
            var selectedLeague = turn.FindLeague(request.GetQueryValue("tier"));

            var leagueLinks = turn.Content.Tables.Ladder.Leagues.ConvertAll(league => CreateLeagueLink(league, texts));
            var columns = Columns.Select(CreateColumn);
            var rows = GetTopPlaces(turn, selectedLeague).Select(CreateRow);
            return WebPage.Create(
                texts,
                texts["page_ladder.title"],
                $"""
                <p><a href="/ladder">{texts["page_ladder.all"]}</a>{leagueLinks}</p>
                <table><tr>{columns}</tr>{rows}</table>
                """
            );

            FormattableString CreateColumn(string textKey) => $"<th>{texts[textKey]}</th>";

            FormattableString CreateRow(LadderPlace place, int index)
            {
                // The index starts at 0, so the first row gets place 1. Places count within the
                // selected list: the best player of a league gets 1 there, even if others rank
                // higher overall.
                var row = LadderRequests.CreateRow(turn, place, index + 1);
                string style = row.PlayerId == reader ? "good" : "";
                // The cast cuts off any fraction instead of rounding, so 1499.9 shows as 1499,
                // with the separators of the reader's culture.
                string rating = ((int)row.EloRating).ToString("N0", texts.Culture);
                return $"""<tr class="{style}"><td>{row.Place}</td><td>{row.PlayerName}</td><td>{row.Wins}</td><td>{rating}</td></tr>""";
            }
        });
    }

    /// <param name="league">Null means all leagues.</param>
    static IEnumerable<LadderPlace> GetTopPlaces(Turn turn, League? league)
    {
        var places = turn.GetRecords<LadderPlace>();
        if (league == null)
            return places.GetTop(nameof(LadderPlace.Rating), MaxRows);
        // Sorting has to come before Take, or the cut at MaxRows could drop the best players.
        return places
            .Where(nameof(LadderPlace.League), league.Tier.TierId)
            .OrderByDescending(place => place.Rating)
            .Take(MaxRows);
    }

    static FormattableString CreateLeagueLink(League league, Texts texts) =>
        $""" · <a href="/ladder?tier={league.Tier.TierId}">{texts[league.Tier.TierName]}</a>""";
}
