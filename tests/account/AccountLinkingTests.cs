/*
 * Plays linking, signing out, deleting and restoring an account through the client's screens,
 * while a fake browser fills in the sign-in page. Each test runs inside a PlaySession, which hands
 * it a running game, and sets _browser there before anything opens a page. Most tests note the
 * player's ID at the start and compare it after a later sign-in: the same ID means the same town.
 * Where the client starts on an emptied device, the test itself has to answer the start's popups,
 * which WaitUntil and WaitForTown do.
 */
namespace Korvo.Tests.Account;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI.Screens;

/// <summary>A guest links an account, and finds his town again on any device where he signs in.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class AccountLinkingTests : IDisposable
{
    /// <summary>Each test creates it after the game's window, because that would replace it.</summary>
    FakeBrowser _browser;

    /// <summary>
    /// The field is still null if a test fails before it has created the browser.
    /// </summary>
    public void Dispose() => _browser?.Dispose();

    /// <summary>
    /// Returns the text of the page that answers the form. The default name and password let a test
    /// register first and sign in later with the same account.
    /// </summary>
    string Submit(Driver game, string deed, string name = "Ada", string password = "correct horse") =>
        _browser.SubmitSignInForm(game.Pair, deed, name, password);

    /// <summary>Deletes everything that the device has saved. The server stays the same.</summary>
    static void ForgetDevice(Driver game)
    {
        // The path is read first, while the client that uses it is still there.
        string login = game.GetService<LoginData>().FilePath;
        game.Pair.RestartClient();
        Prefs.DeleteAll();
        // The pattern also catches files whose names only begin with that of the login file.
        foreach (string file in Directory.GetFiles(Path.GetDirectoryName(login), Path.GetFileName(login) + "*"))
            File.Delete(file);
        // This second restart comes after the deletion, so the client that the test goes on with
        // is built on a device without saved data. It is not started yet: the caller does that.
        game.Pair.RestartClient();
    }

    /// <summary>Waits until the condition is met, and confirms everything except how the player signs in.</summary>
    static ClientServerPair WaitUntil(Driver game, Func<bool> hasHappened, string what) =>
        game.Pair.WaitUntil(
            () =>
            {
                // The popups are looked for at each check, before the condition, because they may
                // turn up at any time during the wait.
                foreach (var terms in SceneObject.FindActiveComponents<GdprPopupView>())
                    terms.OkButton();
                foreach (var question in SceneObject.FindActiveComponents<DownloadInitialContentPopupView>())
                    question.StartDownload();
                return hasHappened();
            },
            what
        );

    /// <summary>
    /// Call it while the start is still under way: it waits for the Started event, and one raised
    /// before the call would be missed.
    /// </summary>
    static void WaitForTown(Driver game)
    {
        bool isInTown = false;
        game.Pair.Client.Started += () => isInTown = true;
        WaitUntil(game, () => isInTown, "the town");
        game.WaitForIdle();
    }

    [Fact]
    public void A_linked_account_can_be_used_on_a_second_device() =>
        PlaySession.New.Run(game =>
        {
            _browser = new();
            // The town is still a guest's here. Linking must keep this ID, and the second device
            // must arrive at it too.
            int town = game.GetService<Player>().ID;
            game.SendUiMessage("show_settingsScreen_node")
                .CheckScreen("Account 1 guest")
                .Tap("Link a Korvo account")
                .CheckScreen("Account 2 waiting");
            // The refused sign-in does not use up the page: the same attempt goes on to register
            // the account.
            Assert.Contains("Wrong name or password", Submit(game, "sign-in")); // There is no such account yet.
            Assert.Contains("Welcome, Ada", Submit(game, "register"));
            game.Wait(3).ExpectVisible("Sign out").CheckScreen("Account 3 linked");
            game.ExpectText("Your town belongs to your Korvo account");
            Assert.Equal("PLATFORM", Prefs.GetString(PlayerPrefsConst.LAST_AUTH_METHOD));

            // The guest's saved login goes too, so from here on only the Korvo account can lead
            // back to the town.
            ForgetDevice(game);
            game.Pair.Client.Start();
            WaitUntil(game, () => Screen.FindObjects("Korvo account").Length > 0, "the sign-in").Step(60);
            game.CheckScreen("Account 4 another device").TapWithoutWaiting("Korvo account");
            game.Pair.Step(10);
            Submit(game, "sign-in");
            WaitForTown(game);
            Assert.Equal(town, game.GetService<Player>().ID);
        });

    [Fact]
    public void A_guest_cannot_link_an_account_that_already_has_a_town() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            _browser = new();
            var server = game.Pair.Server.Game;
            int town = game.GetService<Player>().ID;

            // Ada's account belongs to the town of another player.
            int otherPlayer = server.GetOrCreateGuest("somebody else");
            byte[] salt = WebAccounts.CreateSalt();
            // The password is the one that Submit sends by default. With another one the form
            // would be refused for a wrong password, and the test would not get as far as the
            // conflict between the two towns.
            byte[] password = WebAccounts.HashPassword("correct horse", salt);
            server.RunRealmTurn(turn =>
            {
                turn.CreateUser("Ada", salt, password).Player = otherPlayer;
            });

            game.SendUiMessage("show_settingsScreen_node").Tap("Link a Korvo account");
            Submit(game, "sign-in");
            game.Wait(3);
            game.ExpectText("already has a town of its own");
            game.Tap("Cancel").ExpectVisible("Link a Korvo account");

            // The player still signs in as a guest, even with a new token.
            Assert.Equal("DEVICE", Prefs.GetString("social_type"));
            // Without the saved token the client has to ask for a new one, which shows that the
            // refused link has left the guest's own login intact.
            Prefs.Delete(PlayerPrefsConst.AUTH_TOKEN_JSON_NAME);
            game.Pair.RestartClient().StartGame();
            Assert.Equal(town, game.GetService<Player>().ID);
            game.WaitForIdle();
        });

    [Fact]
    public void Without_a_browser_the_sign_in_address_is_copied_to_the_clipboard() =>
        PlaySession.New.Run(game =>
        {
            _browser = new();
            // This has to be set before the tap on the link button, since that tap tries to open
            // the page.
            _browser.IsMissing = true;
            game.SendUiMessage("show_settingsScreen_node")
                .Tap("Link a Korvo account")
                .CheckScreen("Account 9 no browser");
            game.ExpectText("The address was copied");
            Assert.Contains("/auth/sign-in", Device.Clipboard);
            game.Tap("Cancel").ExpectVisible("Link a Korvo account");
        });

    [Fact]
    public void Account_linking_can_be_retried_after_cancelling_or_a_timeout() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            _browser = new();
            game.SendUiMessage("show_settingsScreen_node").Tap("Link a Korvo account").Tap("Cancel");

            // The player has a quarter of an hour for the page in the browser.
            game.Tap("Link a Korvo account").Wait(3);
            // Moving the server's clock by 16 minutes goes one minute past the limit without
            // playing through the time. The wait after it gives the client the chance to notice.
            game.Pair.Server.Time.Now += TimeSpan.FromMinutes(16);
            game.Wait(3);
            game.ExpectText("took too long");
            game.Tap("OK");
            // The page of the attempt that timed out is submitted late. The server must refuse it
            // as well, not just the client give up on it.
            Assert.Contains("has expired", Submit(game, "register"));

            // A new attempt has a time limit of its own, so the same name and password are
            // accepted now.
            game.Tap("Link a Korvo account");
            Submit(game, "register");
            game.Wait(3).ExpectVisible("Sign out");
        });

    [Fact]
    public void Signing_out_returns_to_the_sign_in_and_warns_about_another_account() =>
        PlaySession.Middle.Run(game =>
        {
            _browser = new();
            int town = game.GetService<Player>().ID;
            // As if the player had always signed in with a Korvo account, and never as a guest.
            Prefs.Set(PlayerPrefsConst.LAST_AUTH_METHOD, "PLATFORM");
            // Level and power are saved under the name of the sign-in method. Here the Korvo
            // account has level 4 and power 12345 while the guest has zeros, so choosing the guest
            // looks like going to another town and brings up the warning. The odd power is easy to
            // find on the sign-in screen below.
            Prefs.Set("PLATFORMUserLevel", 4);
            Prefs.Set("PLATFORMUserPower", 12345);
            Prefs.Set("DEVICEUserLevel", 0);
            Prefs.Set("DEVICEUserPower", 0);

            game.SendUiMessage("show_settingsScreen_node").Tap("Sign out").Tap("OK").Pair.Step(5);
            // Signing out also opens a page in the browser, and the last address opened must be
            // that one.
            Assert.StartsWith("/token-auth", new Uri(_browser.OpenedUrls[^1]).AbsolutePath);
            game.Pair.WaitUntil(() => Screen.FindObjects("Play as a guest").Length > 0, "the sign-in").Step(60);
            game.ExpectVisible("12345").CheckScreen("Account 5 signed out").TapWithoutWaiting("Play as a guest");
            game.Pair.Step(60);
            game.ExpectVisible("Another town?")
                .CheckScreen("Account 6 another town")
                .TapWithoutWaiting("Sign in anyway");
            game.Pair.WaitForTown();
            // Only the saved values were made up. On the server the guest still owns this town, so
            // the ID has not changed.
            Assert.Equal(town, game.GetService<Player>().ID);
            game.WaitForIdle();
        });

    [Fact]
    public void A_deleted_account_can_be_restored_for_seven_days() =>
        PlaySession.Middle.Run(game =>
        {
            _browser = new();
            int town = game.GetService<Player>().ID;
            game.SendUiMessage("show_settingsScreen_node")
                .Tap("Delete my account")
                .CheckScreen("Account 7 delete")
                .TapWithoutWaiting("Delete it");
            // The client goes back to the sign-in after the deletion. Signing in as the same guest
            // then brings the offer to restore, not a new town.
            WaitUntil(game, () => Screen.FindObjects("Play as a guest").Length > 0, "the sign-in").Step(60);
            game.TapWithoutWaiting("Play as a guest");
            WaitUntil(game, () => Screen.FindObjects("Restore it").Length > 0, "the offer to restore the account")
                .Step(60);
            Assert.NotEqual(0, Prefs.GetInt("DEVICEUserLevel")); // The sign-in still warns about this town.
            // A little of the seven days has passed since the deletion, so the time left is shown
            // as 6 days and 23 hours.
            game.CheckScreen("Account 8 deleted").ExpectVisible("6d 23h").TapWithoutWaiting("Restore it");
            game.Pair.WaitForTown();
            Assert.Equal(town, game.GetService<Player>().ID);
            Assert.Equal("Marta", game.GetService<PlayerAccountInfo>().Name.Value);

            // After a week, the same guest starts with a new town, and nothing is left of the old one.
            game.WaitForIdle();
            // The second deletion is sent as a plain request, since the screens for it were tested
            // above.
            game.Pair.SendRequest(RemoteEventName.player_try_delete_account, new SimpleStringDto());
            game.Pair.RestartClient();
            // Eight days are one more than the limit. The clock moves after the restart and before
            // the game starts, so the next sign-in already finds the time run out.
            game.Pair.Server.Time.Now += TimeSpan.FromDays(8);
            game.Pair.StartGame();
            Assert.NotEqual(town, game.GetService<Player>().ID);
            Assert.Equal(
                0L,
                game.Pair.Server.Store.QueryScalar("SELECT count(*) FROM documents WHERE account = ?1", town)
            );
            game.WaitForIdle();
        });
}
