/*
 * Drives the settings screen and download popups through taps and checks screen, currencies and
 * prefs afterwards. Two tests wrap the first attempt in an Outage, which swaps the shared HTTP
 * transport for the length of a using block, so a later attempt meets the real one again. The
 * others cover the stage counter, reloading files and taps that follow each other quickly.
 */
namespace Korvo.Tests.Account;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>Downloads that the player starts himself, and what happens when they fail.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class PlayerDownloadTests
{
    const string AskMain = PlayerPrefsConst.ASK_ABOUT_MAIN_CONTENT_DOWNLOAD;
    const string AskMore = PlayerPrefsConst.ASK_ABOUT_ADDITIONAL_DOWNLOAD;

    /// <summary>Lets all downloads fail until it is disposed.</summary>
    sealed class Outage : IDisposable
    {
        /// <summary>
        /// Field initializers run before the constructor body, so this still gets the transport
        /// that was in use before the swap.
        /// </summary>
        readonly IHttpTransport _real = AsyncServices.Http;

        /// <summary>
        /// Each request is answered at once with status 503 and no body, so no server is involved.
        /// </summary>
        public Outage() => AsyncServices.Http = new InlineHttpTransport(_ => new(503, null));

        public void Dispose() => AsyncServices.Http = _real;
    }

    [Fact]
    public void Downloading_everything_gives_a_reward_and_can_be_retried_after_a_failure() =>
        PlaySession.New.Run(game =>
        {
            const int reward = 30; // As in the table of the economy.
            game.AllowErrors("RESOURCE_SYSTEM", "503");
            // Read before the first attempt, so the final sum also shows that the failed one paid
            // nothing: only one reward of 30 may be added.
            long gems = game.GetService<PlayerCurrencies>().RubyCount;
            game.SendUiMessage("show_settingsScreen_node")
                .Tap("Other")
                .Tap("Download everything")
                .CheckScreen("Download 1 question");
            // The outage must end with this statement, because the second download below has to
            // succeed.
            using (new Outage())
                game.Tap("Download").Wait(25).Wait(25).ExpectVisible("Oh dear").Tap("OK");
            Assert.Equal("SettingsPopupNode", Screen.CurrentNode);
            game.ReturnToTown()
                .SendUiMessage("show_settingsScreen_node")
                .Tap("Other")
                .Tap("Download everything")
                .CheckScreen("Download 2 again")
                .Tap("Download")
                .Wait(2);
            Assert.Equal("SettingsPopupNode", Screen.CurrentNode);
            Assert.Equal(gems + reward, game.GetService<PlayerCurrencies>().RubyCount);
            Assert.Empty(Screen.FindObjects("Download everything"));
        });

    [Fact]
    public void A_failed_download_is_offered_again() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.AllowErrors("RESOURCE_SYSTEM", "503");
            Prefs.Set(PlayerPrefsConst.PLAYER_STAGE, 1);
            // The two answers differ on purpose: a failure that wrote the same value to both would
            // change one of them.
            Prefs.Set(AskMain, 0);
            Prefs.Set(AskMore, 1);
            game.SendUiMessage("show_download_all_content_popup").Wait(1);
            using (new Outage())
                game.Tap("Download").Wait(20).ExpectVisible("Oh dear").Tap("OK").ExpectVisible("Download");
            Assert.Equal(0, Prefs.GetInt(AskMain));
            Assert.Equal(1, Prefs.GetInt(AskMore));
        });

    /// <summary>
    /// Stage 0 becomes 1, while 4 is the last stage and stays 4.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(4, 4)]
    public void The_question_about_more_content_raises_the_player_stage_up_to_the_last_one(int stage, int next) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            Prefs.Set(PlayerPrefsConst.PLAYER_STAGE, stage);
            game.SendUiMessage("ShowDownloadMainContentPopupView");
            Assert.Equal(next, Prefs.GetInt(PlayerPrefsConst.PLAYER_STAGE));
        });

    [Fact]
    public void Reloading_the_files_keeps_the_town_unchanged() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.AllowErrors("Locale json is empty");
            // Kept from before the reload, to show that the same player comes back.
            int town = game.GetService<Player>().ID;
            game.SendUiMessage("show_settingsScreen_node")
                .Tap("Other")
                .Tap("Reload files")
                .Wait(1.2)
                .TapWithoutWaiting("Reload files #2")
                .Pair.Step(50)
                .WaitForTown();
            Assert.Equal(town, game.GetService<Player>().ID);
            Assert.True(game.Pair.Log.Exists(line => line.Contains("Remove bundles folder")));
            game.WaitForIdle();
        });

    /// <summary>
    /// Both last taps come without a pause, while the popup is still closing. "Language" stays
    /// visible only if the tap on "Sound" did not switch the tab.
    /// </summary>
    [Fact]
    public void A_second_tap_on_a_popup_does_not_reach_the_one_below() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
            game.SendUiMessage("show_settingsScreen_node")
                .Tap("Other")
                .Tap("Reload files")
                .TapWithoutWaiting("Cancel")
                .TapWithoutWaiting("Sound")
                .WaitForIdle()
                .ExpectVisible("Language")
        );
}
