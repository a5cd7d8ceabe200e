namespace Korvo.LocalServer;

/// <summary>The pages of the web platform to which the game links.</summary>
static class CommunityPages
{
    [Page("GET", "/")]
    static WebReply Home(GameServer server, WebRequest request)
    {
        var texts = server.Visitors.TextsFor(request);
        return WebPage.Show(
            texts,
            texts["page_home.title"],
            $"""
            <p>{Greeting(server, request, texts)}</p>
            <p>{Link("/news", "page_news.title")} ·
            {Link("/craftsmen", "page_craftsmen.title")} ·
            {Link("/community", "page_community.title")} ·
            {Link("/help/", "page_help.link")}</p>
            """
        );

        FormattableString Link(string page, string name) => $"""<a href="{page}">{texts[name]}</a>""";
    }

    static string Greeting(GameServer server, WebRequest request, Texts texts)
    {
        int player = server.Visitors.Who(request);
        return player == 0
            ? texts["page_home.stranger"]
            : server.RunTurn(
                player,
                turn => texts.Fill("page_home.welcome", turn.Account.Info.Name, turn.Account.Level)
            );
    }

    [Page("GET", "/news")]
    static WebReply News(GameServer server, WebRequest request) => Greet(server, request, "page_news");

    [Page("GET", "/craftsmen")]
    static WebReply Craftsmen(GameServer server, WebRequest request) => Tell(server, request, "page_craftsmen");

    [Page("GET", "/community")]
    static WebReply Community(GameServer server, WebRequest request) => Greet(server, request, "page_community");

    [Page("GET", "/referral/")]
    static WebReply Referral(GameServer server, WebRequest request) => Tell(server, request, "page_referral");

    [Page("GET", "/help/")]
    static WebReply Help(GameServer server, WebRequest request) => Tell(server, request, "page_help");

    [Page("GET", "/signed-out")]
    static WebReply SignedOut(GameServer server, WebRequest request)
    {
        var page = Tell(server, request, "page_signed_out");
        server.Visitors.Leave(server.Visitors.Who(request));
        return page;
    }

    /// <summary>The client opens this page if its version is too old.</summary>
    [Page("GET", "/update")]
    static WebReply Update(GameServer server, WebRequest request) => Tell(server, request, "page_update");

    // ---- legal pages, linked from the side menu ----

    [Page("GET", "/privacy")]
    static WebReply Privacy(GameServer server, WebRequest request) => Tell(server, request, "page_privacy");

    [Page("GET", "/terms")]
    static WebReply Terms(GameServer server, WebRequest request) => Tell(server, request, "page_terms");

    static WebReply Tell(GameServer server, WebRequest request, string page) =>
        WebPage.Tell(server.Visitors.TextsFor(request), page);

    /// <summary>A page that greets its reader by name.</summary>
    static WebReply Greet(GameServer server, WebRequest request, string page)
    {
        var texts = server.Visitors.TextsFor(request);
        return WebPage.Show(
            texts,
            texts[page + ".title"],
            $"<p>{Greeting(server, request, texts)}</p>{WebPage.Paragraphs(texts[page + ".text"])}"
        );
    }
}
