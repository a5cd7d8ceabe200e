/*
 * Changes settings and the player's name through the screens, then compares the stored values with
 * what the device, the fake browser or the controls show. Tests about persistence restart the
 * client and read everything again. Services and controls are looked up anew for each check, so
 * nothing is read from an object of the client before the restart. The last test needs no game,
 * because it calls a static method directly.
 */
namespace Korvo.Tests.Account;

using Korvo.App;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Changed settings take effect at once, and are still there after a restart.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class SettingsTests
{
    static ClientSettingsController Settings(Driver game) => game.GetService<ClientSettingsController>();

    /// <summary>
    /// Looks at the first match, and fails with an index error if nothing on the screen matches.
    /// </summary>
    static bool CanTouch(string what) => Screen.FindObjects(what)[0].GetComponent<Selectable>().IsInteractable;

    [Fact]
    public void Changed_settings_apply_at_once_and_survive_a_restart() =>
        PlaySession.Middle.Run(game =>
        {
            using var browser = new FakeBrowser();
            game.Tap("menu-lines").Tap("Settings").Tap("Graphics").CheckScreen("Settings 1 graphics");
            game.Tap("frameRate").Tap("vsync").Tap("fullScreen").Tap("effects").Tap("more").ExpectVisible("Medium");
            Assert.Equal(60, Device.MaxFrameRate);
            Assert.True(Device.VSync);
            Assert.True(browser.FullScreen);
            Assert.Equal(2, Device.Quality);

            // More than one object can match "music", so the one with a slider is picked. The tap
            // is expected to land near its middle, hence the range around 0.5.
            game.Tap("Sound")
                .Tap(Screen.FindObjects("music").First(found => found.GetComponent<Slider>() != null))
                .CheckScreen("Settings 2 sound");
            float music = Settings(game).GetValueFloat(ClientSettingType.AudioMusic);
            Assert.InRange(music, 0.4f, 0.6f);

            game.Tap("Other").Tap("hideInfo").CheckScreen("Settings 3 other");
            game.ExpectText("Server: korvo");
            // One step back switches the language, and texts already on the screen must change
            // with it.
            game.Tap("step-back").ExpectVisible("Русский").ExpectVisible("Герои");

            // The fake browser outlives the restart. Without this reset, the check below would
            // pass on the old value even if the setting had been lost.
            browser.FullScreen = false;
            game.Pair.RestartClient().StartGame();
            Device.RestoreFullScreen();
            game.WaitForIdle().ExpectVisible("Герои").CheckScreen("Town in Russian");
            game.ExpectText("Server: korvo");
            Assert.Equal(60, Device.MaxFrameRate);
            Assert.True(Device.VSync);
            Assert.True(browser.FullScreen);
            Assert.False(Settings(game).GetValueBool(ClientSettingType.PostProcessing));
            Assert.Equal(2, Device.Quality);
            // Compared without a tolerance, so storing and loading must not round the value.
            Assert.Equal(music, Settings(game).GetValueFloat(ClientSettingType.AudioMusic));
        });

    [Fact]
    public void The_energy_saving_level_disables_the_frame_rate_and_effect_settings() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            const int lowFrameRate = 31;
            // Three taps reach the lowest level, where "less" is disabled as well.
            game.SendUiMessage("show_settingsScreen_node").Tap("Graphics").Tap("less").Tap("less").Tap("less");
            Assert.Equal(lowFrameRate, Device.MaxFrameRate);
            Assert.False(CanTouch("frameRate"));
            Assert.False(CanTouch("effects"));
            Assert.False(CanTouch("less"));

            // Three taps lead from the lowest level to the highest, where "more" is disabled
            // instead.
            game.Tap("more").Tap("more").Tap("more");
            Assert.Equal(lowFrameRate, Device.MaxFrameRate); // The player can now choose another one.
            Assert.True(CanTouch("frameRate"));
            Assert.True(CanTouch("less"));
            Assert.False(CanTouch("more"));
        });

    [Fact]
    public void Turning_off_statistics_needs_confirmation() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            bool Sends() => Settings(game).GetValueBool(ClientSettingType.SendStatistic);
            // Cancelling must leave both the stored value and the visible switch on, because the
            // tap itself could already have flipped the switch.
            game.SendUiMessage("show_settingsScreen_node").Tap("Other").Tap("statistics").Tap("Cancel");
            Assert.True(Sends());
            Assert.True(Screen.FindObjects("statistics")[0].GetComponent<Toggle>().IsOn);
            game.Tap("statistics").Tap("OK");
            Assert.False(Sends());
            Assert.False(Screen.FindObjects("statistics")[0].GetComponent<Toggle>().IsOn);
        });

    /// <summary>
    /// The cases are a text that cannot be parsed, numbers far outside their range, and a missing
    /// table of values.
    /// </summary>
    [Theory]
    [InlineData("not json")]
    [InlineData("""{"DataValues":{"Language":{"IntValue":-7},"GraphicsLevel":{"IntValue":99}}}""")]
    [InlineData("""{"DataValues":null}""")]
    public void The_game_starts_with_damaged_settings(string stored) =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // Written directly to the prefs, past the settings controller, so the restarted client
            // has to read it.
            Prefs.Set("ClientSettings", stored);
            game.Pair.RestartClient().StartGame();
            // Starting is not enough: the steps for level and language must also work from the
            // values that were loaded.
            game.WaitForIdle()
                .SendUiMessage("show_settingsScreen_node")
                .Tap("Graphics")
                .Tap("less")
                .Tap("Other")
                .Tap("step");
        });

    [Fact]
    public void A_new_name_is_validated_while_the_player_types() =>
        PlaySession.Middle.Run(game =>
        {
            game.AllowErrors("forbidden_name");
            game.Tap("Marta").Tap("Rename");
            // Finds the field by its component, since other objects can match "name" too. The
            // whole text is set at once, and the wait lets the validation react.
            void Write(string name)
            {
                var field = Screen
                    .FindObjects("name")
                    .Select(found => found.GetComponent<TextField>())
                    .First(found => found != null);
                field.Text = name;
                game.WaitForIdle();
            }
            // The lengths lie just outside the limits: 2 characters where 3 are needed, and 17
            // where 16 are allowed.
            var wrongNames = new[]
            {
                ("ab", "at least three"),
                ("a234567890123456x", "more than sixteen"),
                ("<b>Marta", "can't use these characters:"),
                (" Marta", "start with a space"),
                ("Marta", "already your name"),
            };
            foreach (var (name, problem) in wrongNames)
            {
                Write(name);
                game.ExpectText(problem);
                // Saving a wrong name must do nothing, so the dialog is still open for the next
                // one.
                game.Tap("Save").ExpectVisible("Your name");
            }
            game.CheckScreen("Name 1 problem");
            Write("Marta the 2nd");
            game.Tap("Save").ExpectVisible("Marta the 2nd");
            game.Tap("Rename");
            // This name breaks none of the rules above. It is refused after saving, and the player
            // keeps the previous name.
            Write("Moderator");
            game.Tap("Save").ExpectVisible("This name isn't allowed.").Tap("OK").ExpectVisible("Marta the 2nd");
        });

    [Fact]
    public void An_invitation_link_replaces_every_character_of_the_account_id()
    {
        // All digits and small letters, 36 in total, so that each is checked once.
        const string signs = "0123456789abcdefghijklmnopqrstuvwxyz";
        string hidden = RefferalUrlTextClickComponent.Hide(signs);
        Assert.Equal(signs.Length, hidden.Distinct().Count()); // So different accounts have different links.
        // Pairs each sign with its replacement at the same position. No sign may stand for itself,
        // or part of the id would show in the link.
        Assert.DoesNotContain(signs.Zip(hidden), pair => pair.First == pair.Second);
    }
}
