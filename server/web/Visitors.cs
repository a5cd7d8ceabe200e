namespace Korvo.LocalServer;

using System.Security.Cryptography;

/// <summary>
/// Knows which player reads a page. The game opens pages by an address that holds its token; this changes it for a
/// secret of the browser's own, so that the token neither stays in the address bar nor reaches another page. A page
/// asks <c>server.Visitors.Who(request)</c>.
/// </summary>
sealed class Visitors(GameServer server)
{
    const int Most = 200;

    static readonly TimeSpan Stay = TimeSpan.FromHours(12);

    readonly Dictionary<string, (int Player, DateTimeOffset Until)> _visits = [];

    /// <summary>The player's number, or 0 for a stranger.</summary>
    public int Who(WebRequest request) =>
        request.Visit != null && _visits.TryGetValue(request.Visit, out var visit) && visit.Until > server.Now
            ? visit.Player
            : 0;

    /// <summary>
    /// The texts in the language of whoever reads a page: that in which he plays or, of a stranger, the first one of his
    /// browser's that the game speaks.
    /// </summary>
    public Texts TextsFor(WebRequest request) =>
        Who(request) is > 0 and var player
            ? server.RunTurn(player, turn => turn.Texts)
            : server.Content.TextsIn(request.Languages.Find(server.Content.Speaks));

    /// <summary>Lets a browser in for a player.</summary>
    public WebReply Welcome(int player, string page)
    {
        if (_visits.Count >= Most)
            _visits.Remove(_visits.MinBy(visit => visit.Value.Until).Key);
        string secret = Convert.ToHexString(RandomNumberGenerator.GetBytes(32));
        _visits[secret] = (player, server.Now + Stay);
        return WebReply.GoTo(page) with { Visit = secret };
    }

    /// <summary>Forgets everybody who reads pages for this player.</summary>
    public void Leave(int player)
    {
        foreach (var (secret, visit) in _visits.ToList())
            if (visit.Player == player)
                _visits.Remove(secret);
    }

    /// <summary>The way in from the game.</summary>
    [Page("GET", "/token-auth")]
    static WebReply Enter(GameServer server, WebRequest request) =>
        server.Tokens.FindOwner(request.Query("token")) is { } player
            ? server.Visitors.Welcome(player, OwnPath(request.Query("redirect")))
            : WebPage.Tell(server.Visitors.TextsFor(request), "page_stranger", 403);

    /// <summary>
    /// Never another server: browsers drop control characters, and read two strokes of either kind as its beginning.
    /// </summary>
    static string OwnPath(string? page) =>
        "/" + string.Concat((page ?? "").Where(c => c is > ' ' and < '\x7F')).TrimStart('/', '\\');
}
