namespace Korvo.LocalServer;

/// <summary>Where players sign in to the web platform, and the game asks how that has gone.</summary>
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
        string state = request.Query("state");
        if (request.Query("provider") != "platform" || !IsState(state))
            return WebPage.Show(
                "Sign in",
                $"<p>This page signs you in to a Korvo account only. Please go back to the game and choose that.</p>",
                400
            );
        if (!server.Desk.IsOpen(state))
            return TooLate();
        return Form("", "") with { Browser = request.Browser ?? Registry.NewBrowser() };
    }

    [Page("POST", "/auth/sign-in")]
    static WebReply SignIn(GameServer server, WebRequest request)
    {
        string state = request.Query("state");
        string name = (request.Form("name") ?? "").Trim();
        string password = request.Form("password") ?? "";
        if (!IsState(state) || !server.Desk.IsOpen(state))
            return TooLate();
        if (server.Act(0, turn => turn.UserOf(state) != null))
            return Done(name);
        bool isNew = request.Form("deed") == "register";
        if (Problem(name, password) is { } problem)
            return Form(name, problem);
        if (server.Desk.RestOf(name, request.Browser) is { Ticks: > 0 } rest)
            return Form(name, $"There were too many wrong passwords. Please wait {Minutes(rest)}.");

        var pace = isNew ? Pace.Usual : PaceOf(server, name, request.Browser);
        if (!isNew)
            server.Desk.Count(name, request.Browser);
        byte[] salt = isNew ? Registry.NewSalt() : server.Act(0, turn => turn.SaltOf(name));
        return WebReply.After(
            () =>
            {
                byte[] hash = Registry.Hash(password, salt);
                return () =>
                    SignIn(
                        server,
                        request,
                        turn => isNew ? turn.Register(name, salt, hash) : turn.Recognise(name, hash)
                    )
                    ?? Form(
                        name,
                        isNew ? "Somebody has this name already. Please choose another." : "Name or password is wrong."
                    );
            },
            pace
        );
    }

    static string Minutes(TimeSpan time) =>
        Math.Ceiling(time.TotalMinutes) is > 1 and var minutes ? $"{minutes} minutes" : "a minute";

    /// <summary>Where a player has signed in before, no crowd of strangers keeps him waiting.</summary>
    static Pace PaceOf(GameServer server, string name, string browser)
    {
        if (server.Act(0, turn => turn.HasSignedInWith(name, browser)))
            return Pace.First;
        return server.Desk.IsBesieged(name) ? Pace.Slow : Pace.Usual;
    }

    /// <summary>Null if nobody was found.</summary>
    static WebReply SignIn(GameServer server, WebRequest request, Func<Turn, WebUser> find)
    {
        string browser = request.Browser ?? Registry.NewBrowser();
        string name = server.Act(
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
        return Done(name) with { Browser = browser };
    }

    [Page("GET", "/auth/status")]
    static WebReply Status(GameServer server, WebRequest request) =>
        WebReply.Of(new { Status = $"{ProgressOf(server, request.Query("state"))}" });

    static Progress ProgressOf(GameServer server, string state)
    {
        if (!IsState(state))
            return Progress.not_found;
        if (server.Act(0, turn => turn.UserOf(state) != null))
            return Progress.complete;
        return server.Desk.IsOpen(state) ? Progress.in_progress : Progress.time_out;
    }

    static bool IsState(string state) =>
        state != null
        && state.StartsWith("GP_", StringComparison.Ordinal)
        && Guid.TryParseExact(state[3..], "D", out _);

    /// <summary>What is wrong with them before anybody looks them up; null if nothing is.</summary>
    static string Problem(string name, string password)
    {
        bool isPlain = name.All(c => char.IsLetterOrDigit(c) || c is '-' or '_' or '.' or '@');
        if (!isPlain || name.Length is < ShortestName or > LongestName)
            return $"A name has {ShortestName} to {LongestName} letters, digits or dots.";
        if (password.Length is < ShortestPassword or > LongestPassword)
            return $"A password has at least {ShortestPassword} letters.";
        return null;
    }

    static WebReply Form(string name, string problem) =>
        WebPage.Show(
            "Your Korvo account",
            $"""
            <p>It keeps your town safe, and opens it on every device. Sign in only if the game has brought you here.</p>
            <p class="bad">{problem}</p>
            <form method="post">
            <label>Name <input name="name" value="{name}" autocomplete="username" required autofocus></label>
            <label>Password <input name="password" type="password" autocomplete="current-password" required></label>
            <button name="deed" value="sign-in">Sign in</button>
            <button class="quiet" name="deed" value="register">Make a new account</button>
            </form>
            <small>The password never leaves this computer, and nobody can read it here.</small>
            """
        );

    static WebReply Done(string name) =>
        WebPage.Show(
            "You are signed in",
            $"""<p class="good">Welcome, {name}! Go back to the game: it goes on by itself. You can close this page.</p>"""
        );

    static WebReply TooLate() =>
        WebPage.Show("Please begin anew", $"<p>This sign-in is too old. Go back to the game and try again.</p>", 410);
}
