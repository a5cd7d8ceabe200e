namespace Korvo.Tests.Desktop;

/// <summary>Plays the real program on its own screen, with a real pointer and keyboard.</summary>
public sealed class ClickTests : DesktopFixture
{
    const string AgreeToTerms = "mousemove 640 580 click 1";
    const string PlayAsGuest = "mousemove 468 634 click 1";
    const string OpenStorage = "mousemove 640 660 click 1";
    const string ConfirmLeaving = "mousemove 760 445 click 1";

    [Fact]
    public void A_new_player_reaches_the_storage_by_mouse_and_quits_with_Escape()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "This test needs an X server.");
        using var screen = new VirtualScreen(1280, 720);
        Display = screen.Display;
        var game = StartProcess(
            Path.Combine(AppContext.BaseDirectory, "korvo"),
            "--content",
            BuiltContent.Folder,
            "--data",
            Folder,
            "--no-tutorial"
        );

        // These clicks are far shorter than a frame, like those of a touch pad.
        RepeatUntil(AgreeToTerms, () => HasShownView("LoginScreenView"), ShortWait);
        RepeatUntil(PlayAsGuest, () => Log.Contains("ButtonClick LoginScreenView"), ShortWait);
        // The game's own server needs no download: the town opens without a question, and no pack is copied.
        const string onlyWait = "mousemove 640 660"; // Without a click.
        RepeatUntil(onlyWait, () => Log.Contains("InitCompleted"));
        Assert.Empty(Directory.GetFiles(Folder, "*.bundle", SearchOption.AllDirectories));
        RepeatUntil(OpenStorage, () => HasShownView("FullInventoryScreenView"), 4 * ShortWait);
        RepeatUntil("key Escape", () => Log.Contains("ViewHided FullInventoryScreenView"));
        // If no window uses the key, the game asks whether to leave.
        RepeatUntil(
            "key Escape",
            () => Log.Split("ViewHided FullInventoryScreenView")[1].Contains("BackButtonAnswer False")
        );
        RepeatUntil(ConfirmLeaving, () => game.HasExited);

        Assert.Equal(0, game.ExitCode);
        Assert.DoesNotContain("Exception", Log);
    }

    [Theory, InlineData("TERM"), InlineData("INT"), InlineData("HUP")]
    public void A_termination_signal_ends_the_game_cleanly(string signal)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "This test needs an X server.");
        using var screen = new VirtualScreen(1280, 720);
        Display = screen.Display;
        // Tests that run in the background or with nohup would pass an ignored signal on to the game, which would then
        // ignore it too.
        var game = StartProcess(
            "env",
            "--default-signal",
            Path.Combine(AppContext.BaseDirectory, "korvo"),
            "--content",
            BuiltContent.Folder,
            "--data",
            Folder
        );
        RepeatUntil(AgreeToTerms, () => HasShownView("LoginScreenView"), ShortWait);

        StartProcess("kill", $"-{signal}", $"{game.Id}").WaitForExit();
        Assert.True(game.WaitForExit(TimeSpan.FromMinutes(1)));
        Assert.Equal(0, game.ExitCode);
    }
}
