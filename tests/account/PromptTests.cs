/*
 * Provokes the questions that the game raises without being asked, and checks when each appears,
 * what closes it and whether it returns. Most tests set a pref, a service flag or server state
 * first, then cause a moment at which the game may ask, such as coming back to the town. Server
 * state is changed inside RunTurn, and a refresh or a restart brings it to the client. The
 * maintenance tests set the schedule on the server itself and clear it again before they end.
 */
namespace Korvo.Tests.Account;

using Korvo.App;
using Korvo.Const;
using Korvo.DevTools;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Services;
using Korvo.Tests.Shop;
using Korvo.Tests.Tutorial;
using Korvo.UI;
using Korvo.UI.Window;

/// <summary>The questions that the game asks by itself, always one at a time.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class PromptTests
{
    /// <summary>
    /// Entering a building and leaving it again gives the game an occasion to ask. The wait
    /// afterwards leaves time for a question to open, so a check for the plain town is meaningful
    /// too.
    /// </summary>
    static void Visit(Driver game, string building) => game.Tap(building).GoBack().Wait(1);

    [Fact]
    public void The_survey_asks_three_questions_and_is_not_shown_again() =>
        PlaySession.New.Run(game =>
        {
            using var browser = new FakeBrowser();
            long gems = game.GetService<PlayerCurrencies>().RubyCount;
            Prefs.Set(PlayerPrefsConst.IS_RATE_US_TRIGGERED, 2); // As after a rare craft.
            // Both questions are now due at the same visit, which lets the test show that the
            // second waits for the first.
            game.GetService<GuestAccountWarningService>().ShowWarningNextTime();
            Visit(game, "Forge");
            game.ExpectVisible("Do you like it here?")
                .Tap("Continue")
                .Tap("Answer")
                .ExpectVisible("Please choose your stars first.")
                .Tap("OK");
            // The first tap on "Answer" above had no stars and was refused, so it counts for
            // nothing. These three rounds are stored in order as 5, 5, 4.
            foreach (string stars in (string[])["five", "five", "four"])
                game.Tap(stars).CheckScreen("Prompt 1 stars").Tap("Answer");
            game.CheckScreen("Prompt 2 thanks").Tap("Tell others");
            Assert.EndsWith("/community", browser.OpenedUrls.Single());
            Assert.Equal([5, 5, 4], game.GetService<PlayerAccountInfo>().RateUsStars);
            // Each of the three answers pays 10 gems, so 30 in all.
            Assert.Equal(gems + 3 * 10, game.GetService<PlayerCurrencies>().RubyCount);
            Assert.False(game.GetService<RateUsService>().IsRateUsAvailable());

            // The next question has waited until this one was answered.
            game.Wait(1)
                .CheckScreen("Prompt 3 guest")
                .Tap("Link an account")
                .ExpectVisible("Link a Korvo account")
                .GoBack();
            // With both questions dealt with, another visit must end in the town without any
            // popup.
            Visit(game, "Forge");
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    [Fact]
    public void After_a_purchase_a_guest_is_asked_once_to_link_an_account() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.Tap("Shop").Tap("Free").Wait(1).Tap("Collect").Wait(1);
            game.Tap(ShopPrices.GetPriceText("chest_iron_1")).Tap("Spend").Wait(6).Tap("Collect").Wait(1);
            // The question must not interrupt the shop. It appears only after the player has left
            // it.
            Assert.Equal("ShopScreenNode", Screen.CurrentNode);
            game.GoBack().Wait(1).ExpectVisible("Keep your town safe").Tap("Later").Wait(1);
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    [Fact]
    public void A_closed_survey_is_shown_again_later_but_a_declined_one_never() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // Going back closes the prompt without an answer, which stores the time of showing.
            OpenRatingPrompt().GoBack();
            Assert.True(GetRatingTime() > 0);

            // Without the stored time, the second showing is judged afresh, and the check for 0
            // below cannot meet the value of the first one.
            Prefs.Delete(PlayerPrefsConst.LAST_RATE_US_SHOW_TIMESTAMP);
            OpenRatingPrompt().Tap("Continue").Tap("I'd rather not");
            Assert.Equal(0, GetRatingTime());
            Assert.False(game.GetService<RateUsService>().IsRateUsAvailable());

            // The trigger is set again for each showing, so that the second prompt does not depend
            // on what the first left behind.
            Driver OpenRatingPrompt()
            {
                Prefs.Set(PlayerPrefsConst.IS_RATE_US_TRIGGERED, 2); // As after a rare craft.
                Visit(game, "Forge");
                return game.ExpectVisible("Do you like it here?");
            }

            int GetRatingTime() => Prefs.GetInt(PlayerPrefsConst.LAST_RATE_US_SHOW_TIMESTAMP);
        });

    [Fact]
    public void Forced_registration_blocks_everything_else_until_it_is_done() =>
        PlaySession.New.Run(game =>
        {
            using var browser = new FakeBrowser();
            var server = game.Pair.Server.Game;
            // The flag is set on the server, and the refresh of the player data tells the running
            // client about it.
            game.RunTurn(turn =>
            {
                turn.Account.Info.IsForceRegistration = true;
                turn.Refresh(RemoteEventName.player);
            });
            TutorialScripts.Run("ComeHomeTrigger"); // Even a lesson must not start.
            // Going back twice must not get rid of the popup, as the screen check after it shows.
            game.WaitForIdle()
                .ExpectVisible("Make your town safe")
                .GoBack()
                .GoBack()
                .CheckScreen("Prompt 4 register")
                .Tap("Link a Korvo account");
            // Plays the part of the browser: the registration form is posted straight to the
            // server, at the address that the last tap opened. In form encoding, the plus sign
            // stands for a space.
            server.HandleRequest(
                new("POST", new(browser.OpenedUrls[^1]), "name=Ada&password=correct+horse&deed=register"u8.ToArray())
            );
            game.Wait(4);
            // Now the events appear that this level has unlocked.
            for (; Screen.CurrentNode != Driver.TownNode; game.GoBack().Wait(1))
                Assert.NotEqual("ForceRegistrationPopupNode", Screen.CurrentNode);
            Visit(game, "Forge");
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    [Fact]
    public void Registration_is_required_again_if_the_account_was_unlinked() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // A web user that points to this player makes the account a linked one.
            game.RunTurn(turn =>
                turn.GetRecords<WebUser>()
                    .Add(
                        new()
                        {
                            Id = "ada",
                            Name = "Ada",
                            Salt = [],
                            Password = [],
                            Player = turn.Player,
                        }
                    )
            );
            // The new record was added behind the client's back, so a fresh start lets it load the
            // linked state.
            game.Pair.RestartClient().StartGame();
            game.RunTurn(turn =>
            {
                // The same flag that blocks a guest must have no effect here, because the account
                // is already linked.
                turn.Account.Info.IsForceRegistration = true;
                turn.Refresh(RemoteEventName.player);
            });
            game.WaitForIdle();
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);

            // The flag remains set while the link disappears. Updating the player's own data then
            // makes the client notice, and the popup opens without a restart.
            game.RunTurn(turn => turn.GetRecords<WebUser>().Remove(turn.GetRecords<WebUser>().Find("ada")));
            game.GetService<PlayerPublicDataController>().UpdateOwnPlayerData();
            game.WaitForIdle().ExpectVisible("Make your town safe");
        });

    [Fact]
    public void A_countdown_is_shown_in_the_last_minutes_before_maintenance() =>
        PlaySession.New.Run(game =>
        {
            var now = game.Pair.Server.Time.Now;
            game.Pair.Server.Game.ScheduleMaintenance(now.AddMinutes(5), now.AddHours(1));
            // Of the 300 seconds, 70 have passed, so about 230 are left, which is 3:50. The text
            // check therefore stops after "03:" and leaves the seconds open.
            game.Wait(70).CheckScreen("Prompt 5 maintenance");
            game.ExpectText("The server closes for maintenance in 03:");
            // Default times cancel the schedule. The second long wait gives the client time to
            // learn of it and remove the text.
            game.Pair.Server.Game.ScheduleMaintenance(default, default);
            game.Wait(70);
            Assert.DoesNotContain(Screen.Texts, text => text.Contains("closes for maintenance"));
        });

    [Fact]
    public void Back_closes_the_maintenance_notice_and_retries_the_startup() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.AllowErrors("Maintenance on Server", "Connection", "closed", "Close");
            var server = game.Pair.Server;
            // The maintenance has already begun, because one that begins during the start would restart it.
            server.Game.ScheduleMaintenance(server.Time.Now.AddMinutes(-1), server.Time.Now.AddHours(1));
            game.Pair.RestartClient().Client.Start();
            // Each start of the client writes this line to the log, so the count tells how many
            // attempts there were.
            int Starts() => game.Pair.Log.Count(line => line.Contains("TaskStarted|GetRealmDataTask"));
            // The second round shows that a retry during maintenance ends at the notice again and
            // can be repeated.
            for (int tries = 0; tries < 2; tries++)
            {
                game.Pair.WaitUntil(
                        () =>
                        {
                            // Other windows of the startup are confirmed on each check, since one
                            // of them could hold up the start.
                            NewGuestAutomation.ConfirmWindows();
                            return Screen.FindObjects("Back soon").Length > 0;
                        },
                        "the notice"
                    )
                    .Step(60);
                // Counted before the key is pressed, so that only a start caused by it ends the
                // wait.
                int before = Starts();
                game.PressKey(Key.Escape)
                    .Pair.WaitUntil(
                        () =>
                        {
                            NewGuestAutomation.ConfirmWindows();
                            return Starts() > before;
                        },
                        "the next attempt"
                    );
            }
            // Once the maintenance is cancelled, the attempt that is already running, or a later
            // one, can reach the town.
            server.Game.ScheduleMaintenance(default, default);
            game.Pair.WaitForTown();
            game.WaitForIdle();
        });

    [Fact]
    public void Allowing_notifications_in_the_system_settings_restarts_the_game() =>
        PlaySession.Middle.Run(game =>
        {
            var system = new StrictSystem();
            // The fake goes into the container of the scene that holds the widget, and it must be
            // there before the popup is opened below.
            SceneObject
                .FindActiveComponents<ShortcutVisibilityWidget>()
                .Single()
                .Object.Scene.Container.BindInstance(system)
                .AsInterfaces();
            // Losing and regaining the focus is what the game sees when the player comes back from
            // the system settings.
            void ReturnToApp()
            {
                Device.ReportFocus(false);
                Device.ReportFocus(true);
            }
            game.SendUiMessage("ShowNotificationsPopup").CheckScreen("Prompt 6 notifications").Tap("Allow it");
            // The first return comes without permission, so the popup must stay open.
            ReturnToApp();
            game.Wait(3).ExpectVisible("Allow it");
            // Permission is granted only if the tap on "Allow it" has opened the settings.
            // Otherwise it stays false and the wait below cannot succeed.
            system.IsAllowed = system.IsAsked;
            ReturnToApp();
            // The popup has to be gone before the wait for the town, or that wait could be
            // satisfied by the town from before the restart.
            game.Pair.WaitUntil(
                    () => SceneObject.FindActiveComponents<NotificationsPopupView>().Length == 0,
                    "the restart"
                )
                .WaitForTown();
            game.WaitForIdle();
        });

    /// <summary>A system that sends notifications only if the player has allowed them.</summary>
    sealed class StrictSystem : IPushNotificationsController
    {
        public bool IsAllowed;
        /// <summary>
        /// Set by the first call of OpenSettings and not reset, so a test can look at it later.
        /// </summary>
        public bool IsAsked;

        public void OpenSettings() => IsAsked = true;

        public bool IsHavePermission() => IsAllowed;
    }
}
