/*
 * Runs the packaged game under Wine on a virtual screen and operates it from outside with xdotool.
 * The constructor prepares a Wine prefix and unpacks the game, and Dispose stops Wine before the
 * screen goes away. Tests start the game through Play or its variants, repeat input until the log
 * or the window shows the expected result, and then check exit codes and error output. Runs within
 * a test share one data folder, so progress and settings carry over to the next start.
 */
namespace Korvo.Tests.Desktop;

using System.Diagnostics;
using System.IO.Compression;

/// <summary>
/// Plays the package for Windows under Wine. Only <c>./package --try</c> creates the package and runs these tests.
/// </summary>
public sealed class WineTests : DesktopFixture
{
    /// <summary>
    /// Start of an xdotool command that finds the window titled exactly Korvo and moves the pointer
    /// relative to it. Callers must append x and y, counted from the window's corner and not the
    /// screen's.
    /// </summary>
    const string Pointer = "search --name ^Korvo$ mousemove --window %1";
    static readonly TimeSpan TimeToEnd = TimeSpan.FromMinutes(1);

    readonly VirtualScreen _screen = new(1600, 900);

    public WineTests()
        : base("Jürgen & 한국 ")
    {
        Display = _screen.Display;
        // These variables are set on the test process and inherited by the programs it starts, so
        // they must be in place before wine runs for the first time.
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
        base.Dispose();
    }

    [Fact(Explicit = true)]
    public void The_game_works_on_Windows_and_restarts_after_any_kind_of_exit()
    {
        var game = PlayForTheFirstTime("--no-tutorial");

        var second = Play();
        RepeatUntil("key Return", () => second.HasExited);
        // Both copies use the same data folder. The output is read only after the second one has
        // ended, so ReadToEnd returns the whole text.
        Assert.Contains("Korvo is already running.", second.StandardError.ReadToEnd());

        RepeatUntil($"{Pointer} 61 660 click 1", () => HasShownView("ChatRulesPopupView"));
        RepeatUntil(
            $"{Pointer} 514 575 click 1 sleep 1 {Pointer} 640 633 click 1",
            () => Log.Contains("ViewHided ChatRules")
        );
        // Checks the clipboard: "one" is typed, selected and copied, End drops the selection, and
        // pasting appends the copy, so the message reads "oneone".
        RepeatUntil(
            $"{Pointer} 554 635 click 1 sleep 1 key o n e ctrl+a ctrl+c End ctrl+v Return",
            () => Log.Contains("oneone")
        );
        RepeatUntil("key Escape", () => Log.Contains("ViewHided ChatScreenView"));

        // If the menu is already open, the first click closes it, the second one hits grass, and the next try starts
        // again.
        RepeatUntil(
            $"{Pointer} 1235 44 click 1 sleep 2 {Pointer} 1245 440 click 1",
            () => HasShownView("SettingsPopupView")
        );
        RepeatUntil(
            $"{Pointer} 440 149 click 1 sleep 1 {Pointer} 973 461 click 1",
            () => GetWindowSize() == "1600x900"
        );

        RepeatUntil("key alt+F4", () => game.HasExited);
        Assert.Equal(0, game.ExitCode);
        AssertNoProgramIsLeft();

        game = PlayOn();
        Assert.Equal("1600x900", GetWindowSize());
        // Ends the Windows session as a shutdown would; the game must then quit with code 0.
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
        var game = PlayForTheFirstTime();
        RepeatUntil($"{Pointer} 640 620 click 1", () => Log.Contains("quest_tutor_1 Trigger PressButtonTrigger enter"));
        RepeatUntil($"{Pointer} 1160 660 click 1", () => HasShownView("PreBattleScreenView"), 20);
        string placeTwoHeroes = $"{Drag(270, 625, 400, 340)} {Drag(380, 625, 390, 395)}";
        RepeatUntil($"{placeTwoHeroes} {Pointer} 1150 665 click 1", () => HasShownView("BattleScreenView"), 10);
        game.Kill();
        AssertNoProgramIsLeft();

        // The log of the killed run must go, or its lines could satisfy the wait below.
        File.Delete(Path.Combine(Folder, "game.log"));
        Play();
        RepeatUntil($"{Pointer} 684 668 click 1", () => Log.Contains("quest_tutor_1; event_type; completed"));
    }

    /// <summary>
    /// Moves through the midpoint while the button is down, so the game sees a motion before the
    /// drop. Integer division rounds down: from 270, 625 to 400, 340 the stop is at 335, 482.
    /// </summary>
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
        // 800x450 times 1.25 is 1000x562.5, and the half pixel is dropped. The failure message
        // reads the size after the wait, so it shows the last state.
        Assert.True(SpinWait.SpinUntil(() => GetWindowSize() == "1000x562", TimeToEnd), GetWindowSize());
    }

    [Theory(Explicit = true)]
    // Without the server's content, the game would not start, either. But it reports the missing OpenGL first.
    [InlineData("content/server", "", "it needs a screen with OpenGL 3.3 or newer")]
    [InlineData("content/server", "2.1", "it needs a screen with OpenGL 3.3 or newer")]
    [InlineData("content/program", "3.3", "The game's content is damaged")]
    [InlineData("raylib.dll", "3.3", "A game file is missing or damaged. Please reinstall the game.")]
    public void Startup_errors_are_shown_in_a_dialog(string missing, string graphics, string sentence)
    {
        // Directory.Move also moves a single file, which the raylib.dll case needs.
        Directory.Move(Path.Combine(Folder, "Korvo/game", missing), Path.Combine(Folder, "gone"));
        Environment.SetEnvironmentVariable("MESA_GL_VERSION_OVERRIDE", graphics);
        using var screenWithoutOpenGL = graphics == "" ? new VirtualScreen(1280, 720, hasOpenGL: false) : null;
        if (screenWithoutOpenGL != null)
        {
            StartProcess("wineserver", "--kill").WaitForExit(); // Wine starts again on the other screen.
            Display = screenWithoutOpenGL.Display;
            StartProcess("openbox");
        }

        var game = Play();
        // The open dialog keeps the process alive, so a passing case spends the full 15 seconds
        // here.
        Assert.False(game.WaitForExit(TimeSpan.FromSeconds(15)), "The game ended without showing the dialog.");
        RepeatUntil("key Return", () => game.HasExited);
        Assert.Equal(1, game.ExitCode);
        Assert.Contains(sentence, game.StandardError.ReadToEnd());
    }

    /// <summary>
    /// Wine maps drive Z: to the root of the host's file system, so the game writes its data to
    /// Folder, where the tests find it.
    /// </summary>
    Process Play(params string[] options) =>
        StartProcess("wine", [Path.Combine(Folder, "Korvo/Korvo.exe"), "--data", "Z:" + Folder, .. options]);

    Process PlayForTheFirstTime(params string[] options)
    {
        var game = Play(options);
        RepeatUntil($"{Pointer} 640 580 click 1", () => HasShownView("LoginScreenView"));
        RepeatUntil($"{Pointer} 468 634 click 1", () => Log.Contains("ButtonClick LoginScreenView"));
        RepeatUntil($"{Pointer} 640 463", () => Log.Contains("InitCompleted"));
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
        // Without a window the output has no "Geometry:", and Split returns it whole. The result
        // then equals no expected size, and a caller can keep polling.
        return question.StandardOutput.ReadToEnd().Split("Geometry:")[^1].Trim();
    }

    /// <summary>Waits until Wine's own services end. They do so after the last program.</summary>
    void AssertNoProgramIsLeft() =>
        Assert.True(StartProcess("wineserver", "--wait").WaitForExit(TimeToEnd), "The game's server is still running.");
}
