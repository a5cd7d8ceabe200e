/*
 * Lets a player sign in to a web account in a browser while the game waits. The GET page checks
 * the state, starts its time limit and shows a form, which posts back to the same address. The
 * POST validates the input, hashes the password as deferred work, then finds or creates the user
 * and stores the sign-in under the state. The game reads the result from the status page. The
 * state ties these requests together: `OpenSignIns` holds its start time, and the stored sign-in
 * record marks it as complete.
 */
namespace Korvo.LocalServer;

using System.Diagnostics.CodeAnalysis;

/// <summary>The web page for sign-in and registration, and the status page that the game requests meanwhile.</summary>
static class SignInPages
{
    const int MinNameLength = 3;
    const int MaxNameLength = 32;
    const int MinPasswordLength = 8;
    const int MaxPasswordLength = 200;

    /// <summary>
    /// The status reply contains these member names as text, so renaming one changes what the
    /// client receives.
    /// </summary>
    enum SignInStatus
    {
        not_found,
        in_progress,
        complete,
        time_out,
    }

    [Page("GET", "/auth/sign-in")]
    static WebReply GetSignInPage(GameServer server, WebRequest request)
    {
        string? state = request.GetQueryValue("state");
        var texts = server.WebSessions.GetTexts(request);
        // The format is checked before `TryOpen`, because that call stores each new state and may
        // push out the oldest one.
        if (request.GetQueryValue("provider") != "platform" || !IsValidState(state))
            return WebPage.CreateFromTexts(texts, "page_account_other", 400);
        if (!server.OpenSignIns.TryOpen(state))
            return CreateExpiredPage(texts);

        // A secret that the browser already has is kept, so that its known-browser entry and its
        // count of wrong passwords still apply.
        return CreateSignInForm(texts, name: "", error: "") with
        {
            BrowserSecret = request.BrowserSecret ?? WebAccounts.CreateSecret(),
        };
    }

    [Page("POST", "/auth/sign-in")]
    static WebReply SignIn(GameServer server, WebRequest request)
    {
        string? state = request.GetQueryValue("state");
        string name = (request.GetFormValue("name") ?? "").Trim();
        string password = request.GetFormValue("password") ?? "";
        var texts = server.WebSessions.GetTexts(request);
        if (!IsValidState(state) || !server.OpenSignIns.TryOpen(state))
            return CreateExpiredPage(texts);
        // A state that is already signed in leads to the success page without another password
        // check, for example when the form is sent again.
        if (FindSuccessPage(server, texts, state) is { } successPage)
            return successPage;

        // Badly formed input is refused here, before it costs a counted attempt or a slow hash.
        string? inputError = FindInputError(texts, name, password);
        if (inputError != null)
            return CreateSignInForm(texts, name, inputError);
        var waitTime = server.SignInLimiter.GetWaitTime(name, request.BrowserSecret);
        // The wait time is negative once it has passed. After 7 wrong passwords it is 4 minutes in
        // full; with 2.5 minutes left, the page says 3.
        if (waitTime > TimeSpan.Zero)
        {
            string error = texts.Format("page_account.wait", Math.Ceiling(waitTime.TotalMinutes));
            return CreateSignInForm(texts, name, error);
        }

        bool isNew = request.GetFormValue("deed") == "register";
        // The priority is chosen before this attempt is counted: with 99 earlier wrong passwords
        // for the name it is still normal, with 100 an unknown browser is throttled.
        var priority = isNew ? WorkPriority.Normal : GetWorkPriority(server, name, request.BrowserSecret);
        if (!isNew)
            server.SignInLimiter.RecordAttempt(name, request.BrowserSecret);
        // The salt is read in a short turn of its own, because the hash must be computed outside
        // any turn.
        byte[] salt = isNew ? WebAccounts.CreateSalt() : server.RunRealmTurn(turn => turn.GetSalt(name));
        string failureText = texts[isNew ? "page_account.name_taken" : "page_account.wrong"];
        return WebReply.Defer(
            () =>
            {
                // Only this outer step is slow, and it uses nothing but the captured password and
                // salt. The function it returns works with the server's records.
                byte[] hash = WebAccounts.HashPassword(password, salt);
                return () =>
                    // A double click sends the form twice. The other request may have signed in meanwhile.
                    FindSuccessPage(server, texts, state)
                    ?? CompleteSignIn(server, request, texts, state, FindOrCreateUser)
                    ?? CreateSignInForm(texts, name, failureText);

                // Runs inside the turn of `CompleteSignIn`. Null means a taken name when
                // registering, otherwise a wrong name or password, which matches `failureText`.
                WebUser? FindOrCreateUser(Turn turn) =>
                    isNew ? turn.CreateUser(name, salt, hash) : turn.FindUserByPassword(name, hash);
            },
            priority
        );
    }

    /// <summary>Returns null if nobody has signed in with this state yet.</summary>
    static WebReply? FindSuccessPage(GameServer server, Texts texts, string state)
    {
        string? name = server.RunRealmTurn(turn => turn.FindUserBySignIn(state)?.Name);
        return name == null ? null : CreateSuccessPage(texts, name);
    }

    /// <summary>Browsers that the user has used before come first, so that attackers cannot delay him.</summary>
    static WorkPriority GetWorkPriority(GameServer server, string name, string? browser)
    {
        // Checked first, so a known browser keeps its high priority even while the name is under
        // attack. A request without a secret never counts as known.
        if (server.RunRealmTurn(turn => turn.HasUsedBrowser(name, browser)))
            return WorkPriority.High;
        return server.SignInLimiter.IsUnderAttack(name) ? WorkPriority.Throttled : WorkPriority.Normal;
    }

    /// <summary>Returns null if no user was found.</summary>
    static WebReply? CompleteSignIn(
        GameServer server,
        WebRequest request,
        Texts texts,
        string state,
        Func<Turn, WebUser?> findUser
    )
    {
        string browser = request.BrowserSecret ?? WebAccounts.CreateSecret();
        // One turn finds or creates the user and stores both the sign-in and the browser.
        // `RecordSignIn` needs a state that is not stored yet, which the caller ensures by trying
        // `FindSuccessPage` first.
        string? name = server.RunRealmTurn(turn =>
        {
            var user = findUser(turn);
            if (user == null)
                return null;
            turn.RecordSignIn(state, user);
            user.AddBrowser(browser);
            return user.Name;
        });
        if (name == null)
            return null;

        // The attempt was recorded for the secret in the request, not for a new one.
        server.SignInLimiter.ClearAttempts(name, request.BrowserSecret);
        return CreateSuccessPage(texts, name) with { BrowserSecret = browser };
    }

    [Page("GET", "/auth/status")]
    static WebReply GetStatus(GameServer server, WebRequest request) =>
        WebReply.FromRecord(new { Status = $"{GetSignInStatus(server, request.GetQueryValue("state"))}" });

    static SignInStatus GetSignInStatus(GameServer server, string? state)
    {
        if (!IsValidState(state))
            return SignInStatus.not_found;
        // Completion is checked before the time limit, so a finished sign-in is still reported as
        // complete after its 15 minutes.
        if (server.RunRealmTurn(turn => turn.FindUserBySignIn(state) != null))
            return SignInStatus.complete;

        // This starts the time limit if the game requests the status before the page is opened.
        bool isOpen = server.OpenSignIns.TryOpen(state);
        return isOpen ? SignInStatus.in_progress : SignInStatus.time_out;
    }

    /// <summary>
    /// Accepts "GP_" followed by a GUID with hyphens. The attribute tells the compiler that the
    /// state is not null after a true result.
    /// </summary>
    static bool IsValidState([NotNullWhen(true)] string? state) =>
        state != null
        && state.StartsWith("GP_", StringComparison.Ordinal)
        && Guid.TryParseExact(state[3..], "D", out _);

    /// <summary>The error text if the name or the password has an invalid format, otherwise null.</summary>
    static string? FindInputError(Texts texts, string name, string password)
    {
        // Letters of any alphabet are allowed. An empty name passes this test, but fails the
        // length check below.
        bool isPlain = name.All(c => char.IsLetterOrDigit(c) || c is '-' or '_' or '.' or '@');
        if (!isPlain || name.Length is < MinNameLength or > MaxNameLength)
            return texts.Format("page_account.bad_name", MinNameLength, MaxNameLength);
        if (password.Length is < MinPasswordLength or > MaxPasswordLength)
            return texts.Format("page_account.bad_password", MinPasswordLength, MaxPasswordLength);
        return null;
    }

    /// <summary>
    /// The form has no action, so it posts to the current address and keeps the state in the query.
    /// The pressed button supplies `deed`.
    /// </summary>
    static WebReply CreateSignInForm(Texts texts, string name, string error) =>
        WebPage.Create(
            texts,
            texts["page_account.title"],
            $"""
            <p>{texts["page_account.text"]}</p>
            <p class="bad">{error}</p>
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

    static WebReply CreateSuccessPage(Texts texts, string name) =>
        WebPage.Create(
            texts,
            texts["page_account_done.title"],
            $"""<p class="good">{texts.Format("page_account_done.text", name)}</p>"""
        );

    static WebReply CreateExpiredPage(Texts texts) => WebPage.CreateFromTexts(texts, "page_account_late", 410);
}
