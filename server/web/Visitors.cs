namespace Korvo.LocalServer;

using System.Security.Cryptography;

/// <summary>
/// The sessions of players on web pages. The game opens pages with its token in the address. It is replaced at once by
/// a secret of the browser, so that it does not stay in the address bar or reach other pages.
/// </summary>
sealed class Visitors(GameServer server)
{
    const int Most = 200;

    static readonly TimeSpan Stay = TimeSpan.FromHours(12);

    readonly Dictionary<string, (int Player, DateTimeOffset Until)> _visits = [];

    /// <summary>The player's id, or 0 if the reader is not signed in.</summary>
    public int Who(WebRequest request) =>
        request.Visit != null && _visits.TryGetValue(request.Visit, out var visit) && visit.Until > server.Now
            ? visit.Player
            : 0;

    /// <summary>
    /// The texts for the reader of a page: in the player's language or, if he is not signed in, in the first language
    /// of his browser that the game supports.
    /// </summary>
    public Texts TextsFor(WebRequest request) =>
        Who(request) is > 0 and var player
            ? server.RunTurn(player, turn => turn.Texts)
            : server.Content.TextsIn(request.Languages.Find(server.Content.Speaks));

    /// <summary>Starts a session for a browser, and redirects it to the page.</summary>
    public WebReply Welcome(int player, string page)
    {
        if (_visits.Count >= Most)
            _visits.Remove(_visits.MinBy(visit => visit.Value.Until).Key);
        string secret = Convert.ToHexString(RandomNumberGenerator.GetBytes(32));
        _visits[secret] = (player, server.Now + Stay);
        return WebReply.GoTo(page) with { Visit = secret };
    }

    /// <summary>Signs out all browsers of this player.</summary>
    public void Leave(int player)
    {
        foreach (var (secret, visit) in _visits.ToList())
            if (visit.Player == player)
                _visits.Remove(secret);
    }

    /// <summary>The page that the game opens first, with the token and the path of the actual page.</summary>
    [Page("GET", "/token-auth")]
    static WebReply Enter(GameServer server, WebRequest request) =>
        server.Tokens.FindOwner(request.Query("token")) is { } player
            ? server.Visitors.Welcome(player, OwnPath(request.Query("redirect")))
            : WebPage.Tell(server.Visitors.TextsFor(request), "page_stranger", 403);

    /// <summary>
    /// Always a path on this server. Without this, a path such as "//other.site" would lead to another one: browsers
    /// ignore control characters, and accept backslashes too.
    /// </summary>
    static string OwnPath(string? page) =>
        "/" + string.Concat((page ?? "").Where(c => c is > ' ' and < '\x7F')).TrimStart('/', '\\');
}
