namespace Korvo.LocalServer;

/// <summary>The pages of the web platform to which the game links.</summary>
static class CommunityPages
{
    [Page("GET", "/")]
    static WebReply GetHomePage(GameServer server, WebRequest request)
    {
        var texts = server.WebSessions.GetTexts(request);
        return WebPage.Create(
            texts,
            texts["page_home.title"],
            $"""
            <p>{GetGreeting(server, request, texts)}</p>
            <p>{CreateLink("/news", "page_news.title")} ·
            {CreateLink("/craftsmen", "page_craftsmen.title")} ·
            {CreateLink("/community", "page_community.title")} ·
            {CreateLink("/help/", "page_help.link")}</p>
            """
        );

        FormattableString CreateLink(string page, string name) => $"""<a href="{page}">{texts[name]}</a>""";
    }

    static string GetGreeting(GameServer server, WebRequest request, Texts texts)
    {
        if (server.WebSessions.FindPlayer(request) is not { } player)
            return texts["page_home.stranger"];
        return server.RunTurn(
            player,
            turn => texts.Format("page_home.welcome", turn.Account.Info.Name, turn.Account.Level)
        );
    }

    [Page("GET", "/news")]
    static WebReply GetNewsPage(GameServer server, WebRequest request) =>
        CreateGreetingPage(server, request, "page_news");

    [Page("GET", "/craftsmen")]
    static WebReply GetCraftsmenPage(GameServer server, WebRequest request) =>
        CreatePage(server, request, "page_craftsmen");

    [Page("GET", "/community")]
    static WebReply GetCommunityPage(GameServer server, WebRequest request) =>
        CreateGreetingPage(server, request, "page_community");

    [Page("GET", "/referral/")]
    static WebReply GetReferralPage(GameServer server, WebRequest request) =>
        CreatePage(server, request, "page_referral");

    [Page("GET", "/help/")]
    static WebReply GetHelpPage(GameServer server, WebRequest request) => CreatePage(server, request, "page_help");

    /// <summary>The client opens this page when the player signs out. It ends his sessions in all browsers.</summary>
    [Page("GET", "/signed-out")]
    static WebReply SignOut(GameServer server, WebRequest request)
    {
        // Created first, because the session decides the language of the page.
        var page = CreatePage(server, request, "page_signed_out");
        if (server.WebSessions.FindPlayer(request) is { } player)
            server.WebSessions.EndSessions(player);
        return page;
    }

    /// <summary>The client opens this page if its version is too old.</summary>
    [Page("GET", "/update")]
    static WebReply GetUpdatePage(GameServer server, WebRequest request) => CreatePage(server, request, "page_update");

    // ---- legal pages, linked from the side menu ----

    [Page("GET", "/privacy")]
    static WebReply GetPrivacyPage(GameServer server, WebRequest request) =>
        CreatePage(server, request, "page_privacy");

    [Page("GET", "/terms")]
    static WebReply GetTermsPage(GameServer server, WebRequest request) => CreatePage(server, request, "page_terms");

    static WebReply CreatePage(GameServer server, WebRequest request, string page) =>
        WebPage.CreateFromTexts(server.WebSessions.GetTexts(request), page);

    /// <summary>A page that greets its reader by name.</summary>
    static WebReply CreateGreetingPage(GameServer server, WebRequest request, string page)
    {
        var texts = server.WebSessions.GetTexts(request);
        string greeting = GetGreeting(server, request, texts); // escaped by the page, like all inserted texts
        return WebPage.Create(
            texts,
            texts[page + ".title"],
            $"<p>{greeting}</p>{WebPage.FormatParagraphs(texts[page + ".text"])}"
        );
    }
}
