namespace Korvo.LocalServer;

using System.Security.Cryptography;

/// <summary>
/// The sessions of players on web pages. The game opens pages with its token in the address. The token is replaced at
/// once by a secret of the browser, so that it does not stay in the address bar or reach other pages.
/// </summary>
sealed class WebSessions(GameServer server)
{
    const int MaxSessions = 200;

    static readonly TimeSpan SessionLifetime = TimeSpan.FromHours(12);

    readonly Dictionary<string, (int Player, DateTimeOffset Until)> _sessions = [];

    /// <summary>The player's id; null if the reader is not signed in.</summary>
    public int? FindPlayer(WebRequest request) =>
        request.SessionSecret != null
        && _sessions.TryGetValue(request.SessionSecret, out var session)
        && session.Until > server.Now
            ? session.Player
            : null;

    /// <summary>
    /// The texts for the reader of a page: in the player's language or, if he is not signed in, in the first language
    /// of his browser that the game supports.
    /// </summary>
    public Texts GetTexts(WebRequest request) =>
        FindPlayer(request) is { } player
            ? server.RunTurn(player, turn => turn.Texts)
            : server.Content.GetTexts(request.Languages.Find(server.Content.SupportsLanguage));

    /// <summary>Starts a session for a browser, and redirects it to the page.</summary>
    public WebReply StartSession(int playerId, string page)
    {
        if (_sessions.Count >= MaxSessions)
            _sessions.Remove(_sessions.MinBy(session => session.Value.Until).Key);
        string secret = Convert.ToHexString(RandomNumberGenerator.GetBytes(32));
        _sessions[secret] = (playerId, server.Now + SessionLifetime);
        return WebReply.Redirect(page) with { SessionSecret = secret };
    }

    /// <summary>Signs out all browsers of this player.</summary>
    public void EndSessions(int playerId)
    {
        foreach (var (secret, session) in _sessions.ToList())
        {
            if (session.Player == playerId)
                _sessions.Remove(secret);
        }
    }

    /// <summary>The page that the game opens first, with the token and the path of the actual page.</summary>
    [Page("GET", "/token-auth")]
    static WebReply SignInByToken(GameServer server, WebRequest request) =>
        server.Tokens.FindPlayer(request.GetQueryValue("token")) is { } player
            ? server.WebSessions.StartSession(player, ToLocalPath(request.GetQueryValue("redirect")))
            : WebPage.CreateFromTexts(server.WebSessions.GetTexts(request), "page_stranger", 403);

    /// <summary>
    /// Returns a path that is always on this server. Without this, a path such as "//other.site" would lead to another
    /// server: browsers ignore control characters, and accept backslashes too.
    /// </summary>
    static string ToLocalPath(string? page) =>
        "/" + string.Concat((page ?? "").Where(c => c is > ' ' and < '\x7F')).TrimStart('/', '\\');
}
