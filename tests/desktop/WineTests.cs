namespace Korvo.Tests.Desktop;

using System.Diagnostics;
using System.IO.Compression;

/// <summary>
/// Plays the package for Windows under Wine. Only <c>./package --try</c> creates the package and runs these tests.
/// </summary>
public sealed class WineTests : DesktopFixture
{
    const string Pointer = "search --name ^Korvo$ mousemove --window %1";
    const string OpenGLVersion = "MESA_GL_VERSION_OVERRIDE"; // The version that the graphics driver reports.
    static readonly TimeSpan TimeToEnd = TimeSpan.FromMinutes(1);

    readonly VirtualScreen _screen = new(1600, 900);

    public WineTests()
        : base("Jürgen & 한국 ")
    {
        Display = _screen.Display;
        Environment.SetEnvironmentVariable("WINEPREFIX", Path.Combine(Folder, "wine"));
        Environment.SetEnvironmentVariable("WINEDEBUG", "-all");
        StartProcess("openbox");
        StartProcess("wine", "wineboot", "--init").WaitForExit();
        string package = Path.GetFullPath("../Korvo-windows.zip", BuiltContent.Folder);
        ZipFile.ExtractToDirectory(package, Folder);
    }

    public override void Dispose()
    {
        StartProcess("wineserver", "--kill").WaitForExit();
        _screen.Dispose();
        Environment.SetEnvironmentVariable(OpenGLVersion, null);
        base.Dispose();
    }

    [Fact(Explicit = true)]
    public void The_game_works_on_Windows_and_restarts_after_any_kind_of_exit()
    {
        var game = PlayForTheFirstTime("--no-tutorial");

        var second = Play();
        RepeatUntil("key Return", () => second.HasExited);
        Assert.Contains("Korvo is already running.", second.StandardError.ReadToEnd());

        string openChat = Click(61, 660);
        RepeatUntil(openChat, () => HasShownView("ChatRulesPopupView"));
        string acceptRules = $"{Click(514, 575)} sleep 1 {Click(640, 633)}";
        RepeatUntil(acceptRules, () => Log.Contains("ViewHided ChatRules"));
        string writeOneTwice = $"{Click(554, 635)} sleep 1 key o n e ctrl+a ctrl+c End ctrl+v Return";
        RepeatUntil(writeOneTwice, () => Log.Contains("oneone"));
        RepeatUntil("key Escape", () => Log.Contains("ViewHided ChatScreenView"));

        // If the menu is already open, the first click closes it, the second one hits grass, and the next try starts
        // again.
        string openSettings = $"{Click(1235, 44)} sleep 2 {Click(1245, 440)}";
        RepeatUntil(openSettings, () => HasShownView("SettingsPopupView"));
        string switchToFullScreen = $"{Click(440, 149)} sleep 1 {Click(973, 461)}";
        RepeatUntil(switchToFullScreen, () => GetWindowSize() == "1600x900");

        RepeatUntil("key alt+F4", () => game.HasExited);
        Assert.Equal(0, game.ExitCode);
        AssertNoProgramIsLeft();

        game = PlayOn();
        Assert.Equal("1600x900", GetWindowSize());
        StartProcess("wine", "wineboot", "--end-session", "--shutdown").WaitForExit();
        Assert.True(game.WaitForExit(TimeToEnd));
        Assert.Equal(0, game.ExitCode);
        AssertNoProgramIsLeft();

        PlayOn().Kill();
        AssertNoProgramIsLeft();
    }

    [Fact(Explicit = true)]
    public void The_first_lesson_can_be_finished_after_quitting_during_its_battle()
    {
        string continueTalk = Click(640, 620);
        string openBattle = Click(1160, 660);
        string placeTwoHeroes = $"{Drag(270, 625, 400, 340)} {Drag(380, 625, 390, 395)}";
        string startFight = Click(1150, 665);
        string leaveVictory = Click(684, 668);

        var game = PlayForTheFirstTime();
        RepeatUntil(continueTalk, () => Log.Contains("quest_tutor_1 Trigger PressButtonTrigger enter"));
        RepeatUntil(openBattle, () => HasShownView("PreBattleScreenView"), seconds: 20);
        RepeatUntil($"{placeTwoHeroes} {startFight}", () => HasShownView("BattleScreenView"), seconds: 10);
        game.Kill();
        AssertNoProgramIsLeft();

        File.Delete(Path.Combine(Folder, "game.log"));
        Play(); // The fight continues by itself.
        RepeatUntil(leaveVictory, () => Log.Contains("quest_tutor_1; event_type; completed"));
    }

    static string Click(int x, int y) => $"{Pointer} {x} {y} click 1";

    static string Drag(int x, int y, int toX, int toY) =>
        $"{Pointer} {x} {y} sleep 0.3 mousedown 1 sleep 0.3 {Pointer} {(x + toX) / 2} {(y + toY) / 2} sleep 0.3 "
        + $"{Pointer} {toX} {toY} sleep 0.3 mouseup 1 sleep 1";

    [Fact(Explicit = true)]
    public void The_window_is_larger_on_a_desktop_with_scaled_text()
    {
        const string dotsPerInch = "120"; // 125 % of the usual 96.
        StartProcess(
                "wine",
                "reg",
                "add",
                @"HKCU\Control Panel\Desktop",
                "/v",
                "LogPixels",
                "/t",
                "REG_DWORD",
                "/d",
                dotsPerInch,
                "/f"
            )
            .WaitForExit();
        StartProcess("wineserver", "--kill").WaitForExit(); // Wine starts again with the new setting.

        Play("--size", "800x450");
        Assert.True(SpinWait.SpinUntil(() => GetWindowSize() == "1000x562", TimeToEnd), GetWindowSize());
    }

    [Theory(Explicit = true)]
    [InlineData("content/program", "The game's content is damaged")]
    [InlineData("raylib.dll", "A game file is missing or damaged. Please reinstall the game.")]
    public void With_the_oldest_supported_OpenGL_a_missing_file_is_reported_in_a_dialog(
        string missingFile,
        string sentence
    )
    {
        RemoveFromGame(missingFile);
        PlayAndExpectErrorDialog(sentence, openGLVersion: "3.3");
    }

    [Fact(Explicit = true)]
    public void An_old_OpenGL_is_reported_in_a_dialog_even_if_a_file_is_missing_too()
    {
        RemoveFromGame("content/server");
        PlayAndExpectErrorDialog("it needs a screen with OpenGL 3.3 or newer", openGLVersion: "2.1");
    }

    [Fact(Explicit = true)]
    public void A_screen_without_OpenGL_is_reported_in_a_dialog_even_if_a_file_is_missing_too()
    {
        RemoveFromGame("content/server");
        using var screenWithoutOpenGL = new VirtualScreen(1280, 720, hasOpenGL: false);
        StartProcess("wineserver", "--kill").WaitForExit(); // Wine starts again on the other screen.
        Display = screenWithoutOpenGL.Display;
        StartProcess("openbox");
        PlayAndExpectErrorDialog("it needs a screen with OpenGL 3.3 or newer");
    }

    void RemoveFromGame(string file) =>
        Directory.Move(Path.Combine(Folder, "Korvo/game", file), Path.Combine(Folder, "gone"));

    /// <summary>Starts the game, which must show an error with this sentence until the player presses Return.</summary>
    /// <param name="openGLVersion">The version that the graphics driver reports. By default, its own.</param>
    void PlayAndExpectErrorDialog(string sentence, string openGLVersion = null)
    {
        Environment.SetEnvironmentVariable(OpenGLVersion, openGLVersion);
        var game = Play();
        Assert.False(game.WaitForExit(TimeSpan.FromSeconds(15)), "The game ended without showing the dialog.");
        RepeatUntil("key Return", () => game.HasExited);
        Assert.Equal(1, game.ExitCode);
        Assert.Contains(sentence, game.StandardError.ReadToEnd());
    }

    Process Play(params string[] options) =>
        StartProcess("wine", [Path.Combine(Folder, "Korvo/Korvo.exe"), "--data", "Z:" + Folder, .. options]);

    Process PlayForTheFirstTime(params string[] options)
    {
        var game = Play(options);
        string agree = Click(640, 580);
        RepeatUntil(agree, () => HasShownView("LoginScreenView"));
        string playAsGuest = Click(468, 634);
        RepeatUntil(playAsGuest, () => Log.Contains("ButtonClick LoginScreenView"));
        const string onlyWait = $"{Pointer} 640 463"; // Without a click.
        RepeatUntil(onlyWait, () => Log.Contains("InitCompleted"));
        return game;
    }

    /// <summary>Starts the game again, and waits for the town, which must open without any question.</summary>
    Process PlayOn()
    {
        File.Delete(Path.Combine(Folder, "game.log"));
        var game = Play();
        Assert.True(SpinWait.SpinUntil(() => HasShownView("CityVignetteScreenView"), 2 * TimeToEnd), Log);
        return game;
    }

    string GetWindowSize()
    {
        var question = StartProcess("xdotool", "search", "--name", "^Korvo$", "getwindowgeometry");
        return question.StandardOutput.ReadToEnd().Split("Geometry:")[^1].Trim();
    }

    /// <summary>Waits until Wine's own services end. They do so after the last program.</summary>
    void AssertNoProgramIsLeft() =>
        Assert.True(StartProcess("wineserver", "--wait").WaitForExit(TimeToEnd), "The game's server is still running.");
}
