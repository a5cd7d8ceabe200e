namespace Korvo.LocalServer;

using System.Diagnostics.CodeAnalysis;

/// <summary>The web page for sign-in and registration, and the status page that the game requests meanwhile.</summary>
static class SignInPages
{
    const int ShortestName = 3;
    const int LongestName = 32;
    const int ShortestPassword = 8;
    const int LongestPassword = 200;

    enum Progress
    {
        not_found,
        in_progress,
        complete,
        time_out,
    }

    [Page("GET", "/auth/sign-in")]
    static WebReply Ask(GameServer server, WebRequest request)
    {
        string? state = request.Query("state");
        var texts = server.Visitors.TextsFor(request);
        if (request.Query("provider") != "platform" || !IsState(state))
            return WebPage.Tell(texts, "page_account_other", 400);
        if (!server.Desk.IsOpen(state))
            return TooLate(texts);
        return Form(texts, "", "") with { Browser = request.Browser ?? Registry.NewBrowser() };
    }

    [Page("POST", "/auth/sign-in")]
    static WebReply SignIn(GameServer server, WebRequest request)
    {
        string? state = request.Query("state");
        string name = (request.Form("name") ?? "").Trim();
        string password = request.Form("password") ?? "";
        var texts = server.Visitors.TextsFor(request);
        if (!IsState(state) || !server.Desk.IsOpen(state))
            return TooLate(texts);
        if (server.RunTurn(0, turn => turn.UserOf(state)?.Name) is { } signedIn)
            return Done(texts, signedIn);
        bool isNew = request.Form("deed") == "register";
        if (Problem(texts, name, password) is { } problem)
            return Form(texts, name, problem);
        if (server.Desk.RestOf(name, request.Browser) is { Ticks: > 0 } rest)
            return Form(texts, name, texts.Fill("page_account.wait", Math.Ceiling(rest.TotalMinutes)));

        var pace = isNew ? WorkPriority.Usual : PaceOf(server, name, request.Browser);
        if (!isNew)
            server.Desk.Count(name, request.Browser);
        byte[] salt = isNew ? Registry.NewSalt() : server.RunTurn(0, turn => turn.SaltOf(name));
        return WebReply.After(
            () =>
            {
                byte[] hash = Registry.Hash(password, salt);
                return () =>
                    SignIn(
                        server,
                        request,
                        texts,
                        turn => isNew ? turn.Register(name, salt, hash) : turn.Recognise(name, hash)
                    ) ?? Form(texts, name, texts[isNew ? "page_account.name_taken" : "page_account.wrong"]);
            },
            pace
        );
    }

    /// <summary>Browsers that the user has used before come first, so that attackers cannot delay him.</summary>
    static WorkPriority PaceOf(GameServer server, string name, string? browser)
    {
        if (server.RunTurn(0, turn => turn.HasSignedInWith(name, browser)))
            return WorkPriority.First;
        return server.Desk.IsBesieged(name) ? WorkPriority.Slow : WorkPriority.Usual;
    }

    /// <summary>Returns null if no user was found.</summary>
    static WebReply? SignIn(GameServer server, WebRequest request, Texts texts, Func<Turn, WebUser?> find)
    {
        string browser = request.Browser ?? Registry.NewBrowser();
        string? name = server.RunTurn(
            0,
            turn =>
            {
                var user = find(turn);
                if (user == null)
                    return null;
                turn.Confirm(request.Query("state"), user);
                user.Remember(browser);
                return user.Name;
            }
        );
        if (name == null)
            return null;
        server.Desk.Forgive(name, request.Browser);
        return Done(texts, name) with { Browser = browser };
    }

    [Page("GET", "/auth/status")]
    static WebReply Status(GameServer server, WebRequest request) =>
        WebReply.Of(new { Status = $"{ProgressOf(server, request.Query("state"))}" });

    static Progress ProgressOf(GameServer server, string? state)
    {
        if (!IsState(state))
            return Progress.not_found;
        if (server.RunTurn(0, turn => turn.UserOf(state) != null))
            return Progress.complete;
        return server.Desk.IsOpen(state) ? Progress.in_progress : Progress.time_out;
    }

    static bool IsState([NotNullWhen(true)] string? state) =>
        state != null
        && state.StartsWith("GP_", StringComparison.Ordinal)
        && Guid.TryParseExact(state[3..], "D", out _);

    /// <summary>The error text if the name or the password has an invalid format, otherwise null.</summary>
    static string? Problem(Texts texts, string name, string password)
    {
        bool isPlain = name.All(c => char.IsLetterOrDigit(c) || c is '-' or '_' or '.' or '@');
        if (!isPlain || name.Length is < ShortestName or > LongestName)
            return texts.Fill("page_account.bad_name", ShortestName, LongestName);
        if (password.Length is < ShortestPassword or > LongestPassword)
            return texts.Fill("page_account.bad_password", ShortestPassword);
        return null;
    }

    static WebReply Form(Texts texts, string name, string problem) =>
        WebPage.Show(
            texts,
            texts["page_account.title"],
            $"""
            <p>{texts["page_account.text"]}</p>
            <p class="bad">{problem}</p>
            <form method="post">
            <label>{texts["page_account.name"]}
            <input name="name" value="{name}" autocomplete="username" required autofocus></label>
            <label>{texts["page_account.password"]}
            <input name="password" type="password" autocomplete="current-password" required></label>
            <button name="deed" value="sign-in">{texts["page_account.sign_in"]}</button>
            <button class="quiet" name="deed" value="register">{texts["page_account.register"]}</button>
            </form>
            <small>{texts["page_account.safe"]}</small>
            """
        );

    static WebReply Done(Texts texts, string name) =>
        WebPage.Show(
            texts,
            texts["page_account_done.title"],
            $"""<p class="good">{texts.Fill("page_account_done.text", name)}</p>"""
        );

    static WebReply TooLate(Texts texts) => WebPage.Tell(texts, "page_account_late", 410);
}
