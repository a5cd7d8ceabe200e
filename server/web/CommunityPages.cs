namespace Korvo.LocalServer;

/// <summary>The pages of the web platform that the game's links lead to.</summary>
static class CommunityPages
{
    [Page("GET", "/")]
    static WebReply Home(GameServer server, WebRequest request) =>
        WebPage.Show(
            "The town's pages",
            $"""
            <p>{Greeting(server, request)}</p>
            <p><a href="/news">News</a> · <a href="/craftsmen">For craftsmen</a> · <a href="/community">Community</a> · <a href="/help/en">Help</a></p>
            """
        );

    static string Greeting(GameServer server, WebRequest request)
    {
        int player = server.Visitors.Who(request);
        return player == 0
            ? "Open these pages from the game's menu, and they know you."
            : server.Act(
                player,
                turn => $"Welcome, {turn.Account.Info.Name}! You have reached level {turn.Account.Level}."
            );
    }

    [Page("GET", "/news")]
    static WebReply News(GameServer server, WebRequest request) =>
        WebPage.Show(
            "News",
            $"""
            <p>{Greeting(server, request)}</p>
            <h2>Make your town safe</h2><p>Link a Korvo account in the settings, and your town opens on every device.</p>
            <h2>Achievements</h2><p>Your profile now counts what you do, and rewards you for it.</p>
            """
        );

    [Page("GET", "/craftsmen")]
    static WebReply Craftsmen(GameServer server, WebRequest request) =>
        WebPage.Show(
            "For craftsmen",
            $"""
            <p>Three things that every master knows:</p>
            <p>Two equal pieces make a better one: merge them. A master trains with each craft, so spread the work. And what a citizen
            asks for pays more than the market.</p>
            """
        );

    [Page("GET", "/community")]
    static WebReply Community(GameServer server, WebRequest request) =>
        WebPage.Show(
            "Community",
            $"""
            <p>{Greeting(server, request)}</p>
            <p>Invite your friends: you find your link in the settings, under your account.</p>
            """
        );

    [Page("GET", "/referral/")]
    static WebReply Referral(GameServer server, WebRequest request) =>
        WebPage.Show(
            "A friend invites you",
            $"""
            <p>Your friend runs a town of craftsmen in Korvo, and would like to see yours. Start the game with <b>./play</b>, and greet him.</p>
            """
        );

    [Page("GET", "/help/")]
    static WebReply Help(GameServer server, WebRequest request) =>
        WebPage.Show(
            "Help desk",
            $"""
            <h2>My town is gone</h2><p>Sign in the way you did before. The sign-in screen shows how far you had come with each.</p>
            <h2>Something is broken</h2><p>Choose “Load anew” in the settings. If that does not help, copy the session id there and tell us with it.</p>
            """
        );

    [Page("GET", "/signed-out")]
    static WebReply SignedOut(GameServer server, WebRequest request)
    {
        server.Visitors.Leave(server.Visitors.Who(request));
        return WebPage.Show("You are signed out", $"<p>Your town waits for you. You can close this page.</p>");
    }
}
