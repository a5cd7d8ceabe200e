/*
 * Tests web accounts from the sign-in form to the town they are linked with. A form carries a
 * state made by NewState; the game later uses that state to ask whether the sign-in is complete
 * and to link the account. SubmitForm handles a request to its end, while tests of simultaneous
 * requests call PageRouter through RunWebStep and run the remaining Work themselves, or leave it.
 * Wrong guesses are counted by name and browser secret, and waits pass only when a test moves
 * Server.Time.Now.
 */
namespace Korvo.Tests.Server;

using System.Text;
using Korvo.Const;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>The accounts of the web platform, and the towns that belong to them.</summary>
public sealed class RegistrationTests() : ServerFixture(BuiltContent.Game)
{
    const string Password = "correct horse";
    /// <summary>
    /// The apostrophe is written as the HTML entity because the tests search the raw text of the
    /// page.
    /// </summary>
    const string Done = "You&#39;re signed in";
    /// <summary>
    /// The page says the same for an unknown name as for a wrong password, so it does not reveal
    /// which names exist.
    /// </summary>
    const string Wrong = "Wrong name or password";
    const string Blocked = "Too many wrong passwords";
    /// <summary>
    /// Has to equal the server's limit: the fifth wrong guess is still answered with Wrong, the
    /// sixth try with Blocked.
    /// </summary>
    const int AllowedGuesses = 5;
    const string UnknownBrowser = null; // It has no secret yet.

    /// <summary>
    /// A state stands for one opened sign-in page. Tests that need separate sign-ins take a new one
    /// each time, because a completed state keeps its account.
    /// </summary>
    static string NewState() => $"GP_{Guid.NewGuid()}";

    /// <summary>
    /// Sends no browser secret, so each of these forms comes from an unknown browser.
    /// </summary>
    string SubmitForm(string state, string deed, string name, string password = Password) =>
        GetReplyText(CreateFormRequest(state, deed, name, password));

    /// <summary>
    /// The values go into the body as they are. A name with characters that mean something in a
    /// form must be escaped by the caller.
    /// </summary>
    static WebRequest CreateFormRequest(string state, string deed, string name, string password) =>
        new(
            "POST",
            new($"http://localhost/auth/sign-in?provider=platform&state={state}"),
            Encoding.UTF8.GetBytes($"name={name}&password={password}&deed={deed}")
        );

    string GetStatus(string state) =>
        GetReplyText(new("GET", new($"http://localhost/auth/status?state={state}"), null));

    /// <summary>
    /// HandleRequest returns the final page, with the password already checked, unlike a single
    /// RunWebStep.
    /// </summary>
    string GetReplyText(WebRequest request) => Encoding.UTF8.GetString(Server.Game.HandleRequest(request).Body);

    /// <summary>
    /// Returns the error code of the reply, which is "ok" on success.
    /// </summary>
    string LinkAccount(TestClient player, string state) =>
        player
            .SendRequest(RemoteEventName.link_account, new LinkAccount(SocialConst.CredentialType.PLATFORM, state))
            .Error;

    [Fact]
    public void Names_that_differ_only_in_case_cannot_both_be_registered()
    {
        Assert.Contains(Done, SubmitForm(NewState(), "register", "Ada"));
        // The state is new, so only the name can be the reason for the refusal.
        Assert.Contains("name is already taken", SubmitForm(NewState(), "register", "ADA"));
    }

    [Fact]
    public void Sign_in_is_blocked_after_five_wrong_passwords_and_works_again_later()
    {
        SubmitForm(NewState(), "register", "Ada");
        string state = NewState();
        for (int tries = 0; tries < AllowedGuesses; tries++)
            Assert.Contains(Wrong, SubmitForm(state, "sign-in", "ada", "battery staple"));
        // The right password is refused as well. The guesses were made for "ada" and this one is
        // for "Ada", so the count ignores case as the names do.
        Assert.Contains(Blocked, SubmitForm(state, "sign-in", "Ada"));
        Assert.Contains(Wrong, SubmitForm(state, "sign-in", "nobody")); // Other names are not blocked.

        // Five minutes are more than the one minute that the first block lasts.
        Server.Time.Now += TimeSpan.FromMinutes(5);
        // Failed attempts neither complete the state nor use it up, so the same page can still
        // sign in.
        Assert.Contains("in_progress", GetStatus(state));
        Assert.Contains(Done, SubmitForm(state, "sign-in", "Ada"));
        Assert.Contains("complete", GetStatus(state));
    }

    [Fact]
    public void After_a_sign_in_another_name_on_the_same_page_changes_nothing()
    {
        SubmitForm(NewState(), "register", "Ada");
        string state = NewState();
        SubmitForm(state, "sign-in", "Ada");

        // Bob's name comes with a wrong password, yet the page welcomes Ada: once a state is
        // signed in, the form's contents no longer matter.
        Assert.Contains("Welcome, Ada!", SubmitForm(state, "sign-in", "Bob", "battery staple"));
        Assert.Contains("complete", GetStatus(state));
    }

    [Fact]
    public void A_sign_in_with_an_invalid_state_is_not_found() => Assert.Contains("not_found", GetStatus("GP_1"));

    [Theory, InlineData(false), InlineData(true)]
    public void Wrong_guesses_by_others_do_not_block_the_players_own_browser(bool hasServerRestarted)
    {
        // The secret has to survive the restart in the second case, or the server would take Ada's
        // browser for a stranger's.
        string ownBrowser = RegisterAda();
        if (hasServerRestarted)
            RestartServer();

        // Guesses without a secret share one count, which is kept apart from that of Ada's
        // browser.
        GuessUntilBlocked(UnknownBrowser);
        Assert.Contains(Done, SignInFrom(ownBrowser, Password));

        // Her own browser has a limit of its own.
        GuessUntilBlocked(ownBrowser);
    }

    [Fact]
    public void Wrong_guesses_in_the_players_own_browser_block_it() => GuessUntilBlocked(RegisterAda());

    /// <summary>Enters wrong passwords until the server refuses even the right one.</summary>
    void GuessUntilBlocked(string browser)
    {
        for (int tries = 0; tries < AllowedGuesses; tries++)
            Assert.Contains(Wrong, SignInFrom(browser, "battery staple"));
        // A wrong and the right password get the same answer while the block lasts, so it gives no
        // hint about the guess.
        Assert.Contains(Blocked, SignInFrom(browser, "battery staple"));
        Assert.Contains(Blocked, SignInFrom(browser, Password));
    }

    /// <summary>Returns the secret by which the server knows Ada's browser from now on.</summary>
    string RegisterAda() =>
        Server.Game.HandleRequest(CreateFormRequest(NewState(), "register", "Ada", Password)).BrowserSecret;

    /// <summary>
    /// Each try has a new state, so only the name and the secret connect it with earlier ones.
    /// </summary>
    string SignInFrom(string browser, string password) =>
        GetReplyText(CreateFormRequest(NewState(), "sign-in", "Ada", password) with { BrowserSecret = browser });

    [Fact]
    public void Wrong_passwords_block_only_their_own_browser_and_longer_each_time()
    {
        string own = RegisterAda();
        // "first" is no secret that the server gave out, but it is still counted separately from
        // "second" below.
        for (int tries = 0; tries < 5; tries++)
            SignInFrom("first", "battery staple");
        Assert.Contains($"{Blocked}. Please wait 1 minute.", SignInFrom("first", Password));
        Server.Time.Now += TimeSpan.FromMinutes(1);
        // Once the wait is over, a single wrong guess is enough to block again, this time for two
        // minutes instead of one.
        Assert.Contains(Wrong, SignInFrom("first", "battery staple"));
        Assert.Contains($"{Blocked}. Please wait 2 minutes", SignInFrom("first", Password));
        Assert.Contains(Done, SignInFrom("second", Password));
        // Attempts are recorded directly because requests would be refused during the block. Even
        // 50 more raise the wait only to 30 minutes.
        for (int tries = 0; tries < 50; tries++)
            Server.Game.SignInLimiter.RecordAttempt("Ada", "first");
        Assert.Contains($"{Blocked}. Please wait 30 minutes", SignInFrom("first", Password));

        // A player with a new browser for each guess slows down other strangers, but blocks nobody.
        Assert.Equal(WorkPriority.Normal, StartSignIn("third").Priority);
        // Each attempt has another secret, so no single browser reaches its limit, but together
        // they cost strangers their normal priority.
        for (int tries = 0; tries < 100; tries++)
            Server.Game.SignInLimiter.RecordAttempt("Ada", $"{tries}");
        Assert.Equal(WorkPriority.Throttled, StartSignIn("fourth").Priority);
        // Ada's registered browser is served with high priority even while strangers are
        // throttled.
        Assert.Equal(WorkPriority.High, StartSignIn(own).Priority);
        Assert.Contains(Done, SignInFrom("fifth", Password));

        // Takes only the first step, which already sets the priority, and leaves the password
        // check undone.
        WebReply StartSignIn(string browser) =>
            Server.Game.RunWebStep(() =>
                PageRouter.HandleRequest(
                    Server.Game,
                    CreateFormRequest(NewState(), "sign-in", "Ada", Password) with
                    {
                        BrowserSecret = browser,
                    }
                )
            );
    }

    [Fact]
    public async Task Known_players_and_then_the_newest_requests_are_served_first()
    {
        var line = new PrioritySemaphore(1);
        var end = TestContext.Current.CancellationToken;
        var gone = new CancellationTokenSource();
        var order = new List<string>();
        // Takes the only place, so that the four below have to queue up.
        await line.Wait(hasPriority: false, end);
        // Each call runs up to its wait before the next one starts, which fixes the order of
        // arrival.
        Task[] all =
        [
            Wait("first", false, end),
            Wait("known", true, end),
            Wait("last", false, end),
            Wait("gone", true, gone.Token),
        ];
        // "gone" has priority and is cancelled while waiting. It must leave the line without
        // taking the place that is released next.
        await gone.CancelAsync();
        // One release is enough for all, as each waiter passes the place on when it is done.
        line.Release();
        await Task.WhenAll(all);
        // "known" has priority; of the other two, "last" came later and goes first.
        Assert.Equal(["known", "last", "first"], order);
        // Would not return if the place had been lost on the way, for example to the cancelled
        // waiter.
        await line.Wait(hasPriority: false, end);

        async Task Wait(string who, bool isKnown, CancellationToken end)
        {
            try
            {
                await line.Wait(isKnown, end);
            }
            catch (OperationCanceledException)
            {
                return;
            }
            // Adding before the release means that only the holder of the place touches the list.
            order.Add(who);
            line.Release();
        }
    }

    [Fact]
    public void Accounts_without_a_town_are_replaced_when_the_server_is_full()
    {
        // An account whose Player is 0 counts as one without a town. Any other number will do for
        // the rest, as no town is opened here.
        const int noTown = 0;
        const int anyTown = 1;
        Server.Game.RunRealmTurn(turn =>
        {
            // Fills the server to its limit, with the two accounts that may be replaced created
            // first.
            for (int i = 0; i < Accounts.MaxPlayers; i++)
                turn.CreateUser($"made up {i}", salt: [], passwordHash: []).Player = i < 2 ? noTown : anyTown;
        });

        // Ada and Bob replace the two without a town. They have none yet either, but the oldest account goes first.
        Server.Time.Now += TimeSpan.FromMinutes(1);
        Assert.Contains(Done, SubmitForm(NewState(), "register", "Ada"));
        Assert.Contains(Done, SubmitForm(NewState(), "register", "Bob"));
        // Signing in again proves that Bob's registration replaced the second made-up account and
        // not Ada's.
        Assert.Contains(Done, SubmitForm(NewState(), "sign-in", "Ada"));
        Assert.Contains(Done, SubmitForm(NewState(), "sign-in", "Bob"));

        Server.Game.RunRealmTurn(turn =>
        {
            var accounts = turn.GetRecords<WebUser>();
            Assert.Null(accounts.Find("made up 0"));
            Assert.Null(accounts.Find("made up 1"));
            Assert.Equal(Accounts.MaxPlayers, accounts.Count); // So all others are still there.
        });
    }

    [Fact]
    public void A_sign_in_ends_with_its_account_and_does_not_open_a_later_one_of_the_same_name()
    {
        string state = NewState();
        Assert.Contains(Done, SubmitForm(state, "register", "Ada"));
        Server.Game.RunRealmTurn(turn =>
        {
            // The loop starts at 1 because Ada already has one of the places, so the server is
            // exactly full afterwards.
            const int anyTown = 1;
            for (int i = 1; i < Accounts.MaxPlayers; i++)
                turn.CreateUser($"made up {i}", salt: [], passwordHash: []).Player = anyTown;
        });
        Assert.Contains(Done, SubmitForm(NewState(), "register", "Bob")); // Replaces Ada, who has no town.
        Assert.Contains(Done, SubmitForm(NewState(), "register", "Ada")); // Replaces Bob.

        // The state belonged to the first Ada. If it were resolved by name, it would now be
        // complete and open the new account.
        Assert.Contains("in_progress", GetStatus(state));
    }

    /// <summary>Checking a password is slow. It is left for later, and the server goes on with other requests.</summary>
    [Fact]
    public void Only_five_passwords_can_be_tried_at_the_same_time_and_the_game_goes_on()
    {
        SubmitForm(NewState(), "register", "Ada");

        // All eight requests arrive before the first password is checked.
        var replies = Enumerable
            .Range(0, 8)
            .Select(_ => CreateFormRequest(NewState(), "sign-in", "Ada", "battery staple"))
            .Select(guess => Server.Game.RunWebStep(() => PageRouter.HandleRequest(Server.Game, guess)))
            .ToList();
        // Another player's request is answered while the password checks are still pending.
        Assert.Equal("ok", SendRequest(Bob, RemoteEventName.time));

        // The work that is left is the check of the password.
        Assert.Equal(5, replies.Count(reply => reply.Work != null));
        // A pending check already counts as a guess. Otherwise all eight would pass the limit
        // together, before the first result is known; so three are refused at once.
        Assert.All(replies[5..], reply => Assert.Contains(Blocked, Encoding.UTF8.GetString(reply.Body)));
    }

    [Theory]
    [InlineData("register")]
    [InlineData("sign-in")]
    public void A_form_that_is_sent_twice_signs_in_once(string deed)
    {
        // Signing in needs an existing account, while registering needs the name to be free.
        if (deed == "sign-in")
            SubmitForm(NewState(), "register", "Ada");

        // The second request of the double click arrives before the first password is checked.
        var form = CreateFormRequest(NewState(), deed, "Ada", Password);
        var replies = Enumerable
            .Range(0, 2)
            .Select(_ => Server.Game.RunWebStep(() => PageRouter.HandleRequest(Server.Game, form)))
            .ToList();
        foreach (var reply in replies)
        {
            // Work does the slow check outside the server's step and returns the next step, which
            // has to run inside one. The second page must show success too, not that the name is
            // taken.
            var page = Server.Game.RunWebStep(reply.Work());
            Assert.Contains(Done, Encoding.UTF8.GetString(page.Body));
        }
    }

    /// <summary>
    /// The names are too short with 1 character, too long with 33, and not allowed for their
    /// characters. The last row has a valid name, so only the password can be refused.
    /// </summary>
    [Theory]
    [InlineData("a", Password)]
    [InlineData("a-name-of-more-than-32-characters", Password)]
    [InlineData("<b>Ada</b>", Password)]
    [InlineData("Ada", "short")]
    public void Invalid_names_and_passwords_are_refused(string name, string password)
    {
        string state = NewState();
        // Escaping lets the angle brackets reach the server as part of the name. The page must
        // then not repeat them as markup.
        string page = SubmitForm(state, "register", Uri.EscapeDataString(name), password);
        Assert.DoesNotContain("<b>Ada", page);
        Assert.Contains("in_progress", GetStatus(state));
    }

    [Fact]
    public void An_account_is_linked_to_one_town_and_the_gift_is_given_once()
    {
        // The first two states lead to Ada's account and the third to Bob's, so the test can tell
        // a repeated link from a second account.
        string first = NewState();
        string again = NewState();
        string other = NewState();
        SubmitForm(first, "register", "Ada");
        SubmitForm(again, "sign-in", "Ada");
        SubmitForm(other, "register", "Bob");
        long CountGems() =>
            RunTurn(
                Ada,
                turn => turn.Account.Inventory.Where(item => item.TemplateId == "hard").Sum(item => item.Count)
            );
        long gems = CountGems();

        // The state is well formed, but nobody has signed in with it.
        Assert.Equal("error_sign_in_unknown", LinkAccount(Ada, NewState()));
        Assert.Equal("ok", LinkAccount(Ada, first));
        long withGift = CountGems();
        // Linking the same account again is accepted but must bring no second gift, which the last
        // count of gems checks.
        Assert.Equal("ok", LinkAccount(Ada, again));
        // An account cannot move to a second town, and in the next line a town cannot take a
        // second account.
        Assert.Equal("error_link_already_used", LinkAccount(Bob, first));
        Assert.Equal("error_town_linked", LinkAccount(Ada, other));
        Assert.Equal(gems + LinkGift, withGift);
        Assert.Equal(withGift, CountGems());
        Assert.Contains(
            "[6]",
            GetReplyText(new("GET", new($"http://localhost/account/public/info?id={Ada.Player.ID}"), null))
        );
        RestartServer();
        // The link must have been stored: after the restart, the state still leads to Ada's
        // existing town instead of a new one.
        Assert.Equal(Ada.Player.ID, Server.Game.RunRealmTurn(turn => turn.GetOrCreatePlayer(first)));

        // A player who starts with an account gets the same gift.
        int town = Server.Game.RunRealmTurn(turn => turn.GetOrCreatePlayer(other));
        // The event is published twice to show that a later sign-in does not repeat the gift.
        for (int times = 0; times < 2; times++)
            Server.Game.RunTurn(town, turn => turn.Publish(new PlayerSignedIn()));
        // Comparing with Ada's first count relies on both towns starting with the same number of
        // gems.
        Assert.Equal(
            gems + LinkGift,
            Server.Game.RunTurn(
                town,
                turn => turn.Account.Inventory.Where(item => item.TemplateId == "hard").Sum(item => item.Count)
            )
        );
    }

    [Fact]
    public void Guests_must_link_an_account_only_from_the_configured_level()
    {
        const int configuredLevel = 15;
        Assert.False(IsAskedAt(configuredLevel)); // The game's own tables name no level.
        // Sets the level on the running server's tables. The checks at 14 and 15 show that the
        // configured level itself is included.
        Server.Game.Content.Tables.Feats.RegistrationLevel = configuredLevel;
        Assert.False(IsAskedAt(configuredLevel - 1));
        Assert.True(IsAskedAt(configuredLevel));

        // Registering on the web is only the first step. Ada's town does not belong to the new account yet.
        string state = NewState();
        Assert.Contains(Done, SubmitForm(state, "register", "Ada"));
        Assert.False(IsAskedAt(configuredLevel - 1));
        Assert.True(IsAskedAt(configuredLevel));

        // After the second step, she is not asked any more, neither now nor when she signs in again.
        Assert.Equal("ok", LinkAccount(Ada, state));
        // Reads the flag without a new sign-in, so linking itself must have cleared it. The next
        // line then shows that signing in does not set it again.
        Assert.False(IsAsked());
        Assert.False(IsAskedAt(configuredLevel));

        // The flag is worked out when PlayerSignedIn is published, so changing the level alone
        // would leave the old answer.
        bool IsAskedAt(int level)
        {
            RunTurn(
                Ada,
                turn =>
                {
                    turn.Account.Info.Level = level;
                    turn.Publish(new PlayerSignedIn());
                }
            );
            return IsAsked();
        }

        bool IsAsked() => RunTurn(Ada, turn => turn.Account.Info.IsForceRegistration);
    }

    /// <summary>
    /// Adds up all gifts of the reward, so comparing it with a count of gems only works while the
    /// reward consists of gems.
    /// </summary>
    int LinkGift => Server.Game.Content.Tables.Feats.LinkReward.Sum(gift => (int)gift.Value);

    [Fact]
    public void Stored_accounts_contain_no_passwords_or_sign_in_states()
    {
        string state = NewState();
        SubmitForm(state, "register", "Ada");
        RestartServer(); // By now, everything has been stored.

        string accounts = string.Concat(
            Server.Store.Query("SELECT CAST(body AS TEXT) FROM records", row => row.GetString(0))
        );
        // Proves that the query really reads the accounts. On an empty text, the two checks below
        // would pass without meaning anything.
        Assert.Contains("Ada", accounts);
        Assert.DoesNotContain(Password, accounts);
        Assert.DoesNotContain(state, accounts);
    }
}
