namespace Korvo.Tests.Desktop;

/// <summary>Plays the real program on its own screen, with a real pointer and keyboard.</summary>
public sealed class ClickTests : PlayedByHand
{
    const string Agree = "mousemove 640 580 click 1";

    [Fact]
    public void A_new_player_taps_his_way_to_the_storage_and_leaves_by_Escape()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "It needs an X server.");
        using var screen = new VirtualScreen(1280, 720);
        Display = screen.Display;
        var game = Start(
            Path.Combine(AppContext.BaseDirectory, "korvo"),
            "--content",
            BuiltContent.Folder,
            "--data",
            Folder,
            "--no-tutorial"
        );

        // These clicks are far shorter than a frame, like those of a touch pad.
        Repeat(Agree, () => HasShown("LoginScreenView"), Moment);
        Repeat("mousemove 468 634 click 1", () => HasShown("DownloadInitialContentPopupView"), Moment);
        Repeat("mousemove 640 463 click 1", () => Log.Contains("InitCompleted"));
        Repeat("mousemove 640 660 click 1", () => HasShown("FullInventoryScreenView"), 4 * Moment);
        Repeat("key Escape", () => Log.Contains("ViewHided FullInventoryScreenView"));
        // If no window uses the key, the game asks whether to leave.
        Repeat(
            "key Escape",
            () => Log.Split("ViewHided FullInventoryScreenView")[1].Contains("BackButtonAnswer False")
        );
        Repeat("mousemove 760 445 click 1", () => game.HasExited);

        Assert.Equal(0, game.ExitCode);
        Assert.DoesNotContain("Exception", Log);
    }

    [Theory, InlineData("TERM"), InlineData("INT"), InlineData("HUP")]
    public void Ended_from_outside_it_leaves_as_if_its_window_were_closed(string signal)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "It needs an X server.");
        using var screen = new VirtualScreen(1280, 720);
        Display = screen.Display;
        // Tests that run in the background or with nohup would pass an ignored signal on to the game, which would then
        // ignore it too.
        var game = Start(
            "env",
            "--default-signal",
            Path.Combine(AppContext.BaseDirectory, "korvo"),
            "--content",
            BuiltContent.Folder,
            "--data",
            Folder
        );
        Repeat(Agree, () => HasShown("LoginScreenView"), Moment);

        Start("kill", $"-{signal}", $"{game.Id}").WaitForExit();
        Assert.True(game.WaitForExit(TimeSpan.FromMinutes(1)));
        Assert.Equal(0, game.ExitCode);
    }
}
