/*
 * Checks signing in with outside services, the push token and messages, and which links may carry
 * a token. Each test gets its own running game from the constructor, and many replace the global
 * HTTP transport or pass a fake to the container's Create. The fakes call back at once, on the
 * same call stack, but the game may need some steps to handle the answer, so tests advance the
 * pair before they check. Dispose puts the transport back before it ends the game.
 */
namespace Korvo.Tests.Account;

using System.Text;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Services;
using Korvo.Settings;
using Korvo.Social;
using Korvo.UI;
using Korvo.UI.Screens;

/// <summary>
/// Ways to sign in that this system does not offer, with fakes of their services. Also what happens after an unclear
/// reply.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ProviderTests : IDisposable
{
    const string GoogleUserId = "social_id_GOOGLE_NATIVE";

    readonly ClientServerPair _pair = new();
    /// <summary>
    /// Taken after the game has started, so it is the transport that the running game uses.
    /// </summary>
    readonly IHttpTransport _http;

    public ProviderTests()
    {
        _pair.StartGame();
        _http = AsyncServices.Http;
    }

    /// <summary>
    /// The transport is static and would otherwise reach the next test. xUnit calls this after each
    /// test, even a failed one.
    /// </summary>
    public void Dispose()
    {
        AsyncServices.Http = _http;
        _pair.Dispose();
    }

    /// <summary>
    /// Returns null if the provider has not called back within five steps. Assert.False rejects
    /// null as well, so a missing answer is not mistaken for a failed sign-in.
    /// </summary>
    bool? SignIn(IAuthenticationProvider provider)
    {
        bool? result = null;
        provider.Initialize();
        provider.Authenticate(isSuccess => result = isSuccess);
        _pair.Step(5);
        return result;
    }

    [Fact]
    public void A_failed_google_sign_in_changes_nothing()
    {
        // A known id is stored first, because "changes nothing" could not be seen on an empty
        // pref.
        Prefs.Set(GoogleUserId, "before");
        string method = Prefs.GetString(PlayerPrefsConst.LAST_AUTH_METHOD);
        GoogleSignInResult failed = new(User: null, Error: new GoogleSignInException(status: 7, "network"));
        GoogleSignInResult canceled = new(User: null, IsCanceled: true);
        // This answer has neither an error nor a cancellation, but without an id for the user it
        // must count as a failure too.
        GoogleSignInResult withoutUserId = new(new GoogleUser(Id: "", Name: ""));

        foreach (var answer in (GoogleSignInResult[])[failed, canceled, withoutUserId])
        {
            var google = Game.GlobalContainer.Create<GoogleNative>(new FakeGoogleSignIn(answer));
            Assert.False(SignIn(google));
            // The provider still reports the stored id, so an earlier sign-in outlives a failed
            // one.
            Assert.Equal("before", google.User.Id);
            Assert.Equal("before", Prefs.GetString(GoogleUserId));
            Assert.Equal(method, Prefs.GetString(PlayerPrefsConst.LAST_AUTH_METHOD));
        }
    }

    [Fact]
    public void An_Apple_credential_of_another_type_fails_the_sign_in()
    {
        // The credential is a plain string, so the callback for success runs but must still lead
        // to a failure.
        Assert.False(SignIn(Game.GlobalContainer.Create<AppleIdNative>(new FakeAppleSignIn("a password"))));
        Assert.False(SignIn(Game.GlobalContainer.Create<AppleIdNative>(new NoAppleSignIn())));
    }

    [Fact]
    public void The_sign_in_buttons_stay_enabled_if_their_service_is_not_available()
    {
        const SocialConst.CredentialType unavailable = SocialConst.CredentialType.APPLE_GC;
        // Makes sure of the premise: there is no provider for this type, so no reply could ever
        // enable the buttons again.
        Assert.Null(_pair.GetService<SocialAuthenticationController>().GetProviderByType(unavailable));

        var buttons = OpenSignInButtons();
        buttons.Authenticate(unavailable, isNeedCheckAuthMethod: false);
        Assert.True(buttons.GetComponent<CanvasGroup>().Interactable);

        // The player can still sign in with another service, which disables them until its reply.
        buttons.AuthenticatePlatform(isNeedCheckAuthMethod: false);
        Assert.False(buttons.GetComponent<CanvasGroup>().Interactable);
    }

    /// <summary>The reply that would enable them is lost with the old connection.</summary>
    [Fact]
    public void The_sign_in_buttons_are_enabled_again_after_a_reconnect()
    {
        var buttons = OpenSignInButtons();
        buttons.AuthenticatePlatform(isNeedCheckAuthMethod: false);
        Assert.False(buttons.GetComponent<CanvasGroup>().Interactable);

        // The signal is raised by hand, without a real loss of connection. No steps follow, so the
        // buttons must react during the call itself.
        _pair.GetService<GameMessenger>().RaiseEvent<FastReconnectCompleteSignal>(null);
        Assert.True(buttons.GetComponent<CanvasGroup>().Interactable);
    }

    /// <summary>
    /// The steps let the settings screen open first. Single fails if there is not exactly one
    /// active widget, so a test cannot act on the wrong one.
    /// </summary>
    SocialWidget OpenSignInButtons()
    {
        _pair.GetService<UIMessenger>().RaiseEvent(new UIMessage("show_settingsScreen_node"));
        _pair.Step(60);
        return SceneObject.FindActiveComponents<SocialWidget>().Single();
    }

    [Theory]
    // The service sends a status as a name or as a number: 1 means "in_progress", and 2 "complete".
    [InlineData("success", """{"status":1}""", """{"status":1}""", """{"status":2}""")]
    [InlineData("success", """{"Status":"confirmation_send"}""")]
    [InlineData("success", """{"Status":"registration_complete"}""")]
    [InlineData("failure: message.auth_not_found", """{"status":1}""", """{"Status":"not_found"}""")]
    [InlineData("failure: message.auth_time_out", """{"Status":"time_out"}""")]
    [InlineData("failure: message.auth_error", "<html>")]
    [InlineData("", """{"status":1}""", """{"status":9}""")] // After an unknown status, the player can only cancel.
    public void The_sign_in_status_is_requested_again_only_while_in_progress(string outcome, params string[] replies)
    {
        var requests = new List<string>();
        // The first request gets the first reply, and so on. A request beyond the last reply would
        // fail on the index.
        AsyncServices.Http = new InlineHttpTransport(call =>
        {
            requests.Add(call.Url);
            return new(200, Encoding.UTF8.GetBytes(replies[requests.Count - 1]));
        });
        // Reports are appended, so a second one would make the text longer and fail the
        // comparison. An empty text means that nothing was reported.
        string reported = "";
        var waiter = _pair.GetService<OAuthStatusWaiter>();
        waiter.OnOAuthComplete += (isSuccess, error) => reported += (isSuccess ? "success" : "failure: ") + error;

        waiter.StartStatusWaiter("http://127.0.0.1/auth", "GP_x");
        _pair.Step(5 * 50); // Five seconds, with a request in each while the status is "in_progress".

        Assert.Equal(outcome, reported);
        // There must be as many requests as replies. With the statuses 1, 1, 2 that is three, and
        // the last one ends the polling.
        Assert.Equal(Enumerable.Repeat("http://127.0.0.1/auth/status?state=GP_x", replies.Length), requests);
        // After the unknown status the waiter has reported nothing, so it is stopped here
        // explicitly.
        waiter.StopStatusWaiter();
    }

    [Fact]
    public void A_second_web_sign_in_cancels_the_first()
    {
        // The status stays in progress for good, so a sign-in can end only by being cancelled.
        AsyncServices.Http = new InlineHttpTransport(_ => new(200, """{"Status":"in_progress"}"""u8.ToArray()));
        var first = _pair.GetService<PlatformOAuth>();
        var second = _pair.GetService<VKOAuth>();
        var results = new List<string>();
        first.Authenticate(isSuccess => results.Add($"first {isSuccess}"));
        _pair.Step(60);
        second.Authenticate(isSuccess => results.Add($"second {isSuccess}"));
        _pair.Step(60);
        // Starting the second sign-in has reported the first as failed, while the second has no
        // result yet.
        Assert.Equal(["first False"], results);

        // The second one is still running, so the player can cancel it.
        _pair.GetService<OAuthStatusWaiter>().Cancel();
        Assert.Equal(["first False", "second False"], results);

        // Neither was successful, so neither has an id for the user.
        Assert.Equal("", first.User.Id);
        Assert.Equal("", second.User.Id);
    }

    /// <summary>
    /// Both the host and the path must be right. The second address has the right path on a foreign
    /// host, and the third has it only in the query.
    /// </summary>
    [Theory]
    [InlineData("http://127.0.0.1:9095/pages/success.html", true)]
    [InlineData("http://site.example/pages/success.html", false)]
    [InlineData("http://127.0.0.1:9095/?x=/pages/success.html", false)]
    public void Closing_the_sign_in_page_requests_the_result_only_after_its_success_page(
        string address,
        bool isOwnSuccessPage
    )
    {
        int requests = 0;
        AsyncServices.Http = new InlineHttpTransport(_ =>
        {
            requests++;
            return new(200, """{"Status":"in_progress"}"""u8.ToArray());
        });
        var view = new FakeWebView();
        var results = new List<bool>();
        Game.GlobalContainer.Create<PlatformOAuth>(view).Authenticate(results.Add);

        // Authenticate has already opened the view, which is how the fake got its page. The test
        // now closes it as the player would.
        view.Page.Closed(address);
        _pair.Step(3);
        // After the success page there is one request and no result yet. After another page there
        // is no request, and the failure is reported directly.
        Assert.Equal(isOwnSuccessPage ? 1 : 0, requests);
        Assert.Equal(isOwnSuccessPage ? 0 : 1, results.Count);

        // Only a sign-in that still waits for its result can be cancelled. Either way, it fails exactly once.
        _pair.GetService<OAuthStatusWaiter>().Cancel();
        Assert.Equal([false], results);
    }

    [Fact]
    public void The_push_token_is_sent_to_the_server_and_the_help_desk_but_not_logged()
    {
        var acceptedTokens = new List<string>();
        // Subscribed before Init, which starts the sending, so that the request cannot be missed.
        // Only requests that the server has accepted are collected.
        _pair
            .GetService<GameMessenger>()
            .Subscribe<RequestToServerSignal>(signal =>
            {
                if (signal.IsOk && signal.Package.Data is PushTokenModel request)
                    acceptedTokens.Add(request.firebase_push_token);
            });
        var desk = new FakeHelpDesk();
        using var controller = Game.GlobalContainer.Create<FirebasePushController>(new FakePushService(), desk);

        controller.Init();
        _pair.Step(5);

        Assert.Equal([FakePushService.Token], acceptedTokens);
        Assert.Equal(FakePushService.Token, desk.Token);
        Assert.Equal(FakePushService.Token, FirebasePushController.FirebaseToken);
        // The log must name the request, which proves that the next check looks at a log where the
        // token could have appeared.
        Assert.Contains(_pair.Log, line => line.Contains("Send update_push_token"));
        Assert.DoesNotContain(_pair.Log, line => line.Contains(FakePushService.Token));
    }

    [Theory]
    [InlineData("helpshift", true)]
    [InlineData("Helpshift", false)] // The name must match exactly.
    [InlineData("another service", false)]
    public void The_help_desk_gets_only_its_own_push_messages(string origin, bool isOwn)
    {
        var push = new FakePushService();
        var desk = new FakeHelpDesk();
        using var controller = Game.GlobalContainer.Create<FirebasePushController>(push, desk);
        controller.Init();

        push.Receive(new("sender", new() { ["origin"] = origin, ["text"] = "Hello" }));
        // Null means that the message was not handed over at all.
        Assert.Equal(isOwn ? "Hello" : null, desk.ReceivedText);
    }

    /// <summary>
    /// An https address gets the token, and so does the local one despite plain http. Another http
    /// address gets the bare link, without token or app id.
    /// </summary>
    [Theory]
    [InlineData("https://site.example", "https://site.example/token-auth?token=T&redirect=news&app=a")]
    [InlineData("http://127.0.0.1:9095", "http://127.0.0.1:9095/token-auth?token=T&redirect=news&app=a")]
    [InlineData("http://site.example", "http://site.example/news")]
    public void Tokens_are_added_only_to_secure_links(string site, string link) =>
        Assert.Equal(
            link,
            PlatformLink.CreateLink(
                new()
                {
                    Host = new() { PlatformHost = site, AppId = "a" },
                },
                "T",
                "news",
                new GameConfig()
            )
        );

    /// <summary>
    /// The local address must be the whole host. It does not count as the beginning of a longer
    /// host name, inside a path or after a user name.
    /// </summary>
    [Theory]
    [InlineData("http://127.0.0.1:9095/news?id=3", true)]
    [InlineData("korvo:news", true)]
    [InlineData("http://127.0.0.1.site.example:9095/news", false)]
    [InlineData("http://site.example/http://127.0.0.1:9095/news", false)]
    [InlineData("http://a@127.0.0.1:9095/news", false)] // The game's own links contain no user name.
    public void Only_links_to_the_games_own_site_sign_the_player_in(string link, bool isOwn)
    {
        using var browser = new FakeBrowser();
        Game.GlobalContainer.Create<MailUrlRedirectClickComponent>().OpenLink(link);
        Assert.Equal(isOwn, browser.OpenedUrls.Single().Contains("token="));
        // A foreign link must still open, exactly as it was written.
        if (!isOwn)
            Assert.Equal(link, browser.OpenedUrls[0]);
    }

    // ---- fakes ----

    sealed class FakeGoogleSignIn(GoogleSignInResult answer) : IGoogleSignIn
    {
        public void SignIn(GoogleSignInConfiguration configuration, Action<GoogleSignInResult> onDone) =>
            onDone(answer);

        public void SignOut() { }
    }

    sealed class FakeAppleSignIn(object credential) : IAppleSignIn
    {
        public bool IsSupported => true;

        public void Login(Action<object> onCredential, Action<AppleSignInError> onError) => onCredential(credential);

        public void Update() { }
    }

    sealed class FakeWebView : IWebView
    {
        /// <summary>
        /// Kept from Open, so that a test can report the closing of the page itself.
        /// </summary>
        public WebViewPage Page { get; private set; }
        public bool IsSupported => true;

        public void Open(WebViewPage page) => Page = page;

        public void Close() { }
    }

    sealed class FakePushService : IPushService
    {
        public const string Token = "token-1";

        public event Action<PushMessage> MessageReceived;
        /// <summary>
        /// Subscribing has no effect: this fake hands out its token only through GetToken.
        /// </summary>
        public event Action<string> TokenReceived
        {
            add { }
            remove { }
        }

        /// <summary>
        /// There must be a subscriber, because the event is raised without a check for null.
        /// </summary>
        public void Receive(PushMessage message) => MessageReceived(message);

        public void RequestPermission(Action onDone) => onDone();

        public void GetToken(Action<string> onToken) => onToken(Token);
    }

    sealed class FakeHelpDesk : IHelpDesk
    {
        public string Token;
        public string ReceivedText;
        public bool IsSupported => true;

        public void Install(Dictionary<string, object> configuration) { }

        public void Login(string userId, string userName) { }

        public void ShowFaqs(Dictionary<string, object> configuration) { }

        public void RegisterPushToken(string token) => Token = token;

        /// <summary>
        /// Text is appended, starting from null: one message gives "Hello", and handling it twice
        /// would give "HelloHello".
        /// </summary>
        public void HandlePush(Dictionary<string, string> data) => ReceivedText += data["text"];
    }
}
