/*
 * Runs the korvo program as a process of its own, and checks its exit code, its messages and the
 * files it writes, both for a normal start and for problems with the screen, data folder or
 * content. Run starts it without a sound device, waits for its end and returns both of its outputs
 * as one text. Invalid options go directly to the parser instead, and the test of the dialog uses
 * a shell to change PATH. The test framework creates an instance for each test case, so each has
 * its own folder, which Dispose deletes.
 */
namespace Korvo.Tests.Desktop;

using System.Diagnostics;
using System.Net.Sockets;
using Korvo.Desktop;
using SkiaSharp;

/// <summary>Starts the game like a player: a program with a window, and its own server.</summary>
public sealed class ProgramTests : IDisposable
{
    const string NoWindow = "The game's window cannot be opened: it needs a screen with OpenGL 3.3 or newer.";

    readonly string _folder = Directory.CreateTempSubdirectory("korvo-program-").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void The_game_starts_and_shows_the_town_even_without_a_sound_device()
    {
        // Kept after the test, for people who want to see it.
        string picture = Path.GetFullPath("../artifacts/pictures/Game.png", ContentBuilder.Program.FindContentFolder());
        Directory.CreateDirectory(Path.GetDirectoryName(picture));
        // Otherwise, a picture from an earlier run could pass the checks below although the game
        // drew none.
        File.Delete(picture);
        var (code, message) = Run(
            "--content",
            BuiltContent.Folder,
            "--data",
            _folder,
            "--picture",
            picture,
            "--events",
            Path.Combine(_folder, "events.txt")
        );
        Assert.Equal(0, code);
        // Run hides the computer's sound device.
        Assert.Equal("No sound device found. The game runs without sound.", message);

        using var bitmap = SKBitmap.Decode(picture);
        Assert.Equal(1280, bitmap.Width);
        Assert.Equal(720, bitmap.Height);
        // An empty picture would have the right size too, so its different colours are counted.
        Assert.True(bitmap.Pixels.Distinct().Count() > 5000, "The picture is nearly empty.");

        // This event is sent at the end of the start.
        Assert.Contains(" analytics: user_info {", File.ReadAllText(Path.Combine(_folder, "events.txt")));
    }

    [Theory]
    [InlineData("--size", "big", "\"big\" isn't a valid size. Use something like 1920x1080. See --help.")]
    [InlineData("--colour", "red", "There is no option --colour. See --help.")]
    [InlineData("--data", "", "--data needs a value, or isn't a known option. See --help.")]
    [InlineData(
        "--server",
        "file:///etc/passwd",
        "\"file:///etc/passwd\" isn't a server address. Use something like http://127.0.0.1:9095. See --help."
    )]
    public void Invalid_options_give_a_clear_error_message(string name, string value, string sentence)
    {
        // For invalid options, Parse returns null and describes the problem without the hint about
        // --help. The hint is added below, so that the cases above contain the whole message.
        Assert.Null(CommandLineOptions.Parse([name, value], out string problem));
        Assert.Equal(sentence, problem + " See --help.");
    }

    /// <summary>
    /// An empty DISPLAY leaves no screen to connect to. The other variable makes Mesa report OpenGL
    /// 2.1, which is below the necessary 3.3.
    /// </summary>
    [Theory]
    [InlineData("DISPLAY", "")]
    [InlineData("MESA_GL_VERSION_OVERRIDE", "2.1")]
    public void Without_a_screen_or_a_recent_OpenGL_a_clear_error_is_shown(string variable, string value)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only Linux selects the screen by a variable.");
        var (code, message) = Run(["--content", BuiltContent.Folder, "--data", _folder], (variable, value));
        Assert.Equal(1, code);
        Assert.Equal(NoWindow, message);
    }

    [Theory]
    [InlineData("DISPLAY", "")]
    [InlineData("MESA_GL_VERSION_OVERRIDE", "2.1")]
    public void A_missing_screen_or_an_old_OpenGL_is_reported_before_missing_content(string variable, string value)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only Linux selects the screen by a variable.");
        // Nothing has been written to this folder yet, so the content is missing as well as the
        // window. The message must be about the window.
        string emptyFolder = _folder;
        var (code, message) = Run(["--content", emptyFolder, "--data", _folder], (variable, value));
        Assert.Equal(1, code);
        Assert.Equal(NoWindow, message);
    }

    [Fact]
    public void A_second_game_with_the_same_data_folder_refuses_to_start()
    {
        string log = Path.Combine(_folder, "game.log");
        // If the refused game opened the log for writing before it checked the lock, this text
        // would be lost.
        File.WriteAllText(log, "of the first");
        // A running game keeps this file locked.
        using var first = new FileStream(
            Path.Combine(_folder, "game.lock"),
            FileMode.Create,
            FileAccess.Write,
            FileShare.None
        );
        var (code, message) = Run("--content", BuiltContent.Folder, "--data", _folder);
        Assert.Equal(1, code);
        Assert.Equal("Korvo is already running.", message);
        Assert.Equal("of the first", File.ReadAllText(log));
    }

    [Fact]
    public void An_inaccessible_data_folder_is_named_in_the_error()
    {
        // A socket cannot be opened as a file, which has the same effect as a read-only disk.
        using var locked = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        // Binding creates the socket's file at the path of the lock. The game must report this as
        // a problem with its folder, and not as a second running game.
        locked.Bind(new UnixDomainSocketEndPoint(Path.Combine(_folder, "game.lock")));
        var (code, message) = Run("--content", BuiltContent.Folder, "--data", _folder);
        Assert.Equal(1, code);
        // The text in brackets comes from the cause and can differ between systems, so only the
        // start is compared.
        Assert.StartsWith($"The game can't use its folder {_folder}. (", message);
    }

    [Fact]
    public void Startup_errors_appear_in_a_dialog_when_started_from_the_desktop()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems have their own dialogs.");
        // The game shows a dialog with the program "zenity". This one writes its arguments into a file instead.
        string zenity = Path.Combine(_folder, "zenity");
        // The script becomes executable in the next step, and its folder comes first in PATH
        // below, so the game finds it before an installed zenity.
        File.WriteAllText(zenity, $"#!/bin/sh\necho \"$*\" >'{_folder}/shown'\n");
        Process.Start("chmod", ["+x", zenity]).WaitForExit();

        string game = Path.Combine(AppContext.BaseDirectory, "korvo");
        const string likeDesktop = "2>/dev/null"; // Nobody reads the error output of a game without a terminal.
        string command = $"PATH='{_folder}':$PATH '{game}' --content '{_folder}/none' --data '{_folder}' {likeDesktop}";
        // Needs a shell, which puts the new PATH together and redirects the error output. After it
        // ends, the script has written its file.
        Process.Start("sh", ["-c", command]).WaitForExit();

        string shown = File.ReadAllText(Path.Combine(_folder, "shown"));
        Assert.Contains("--text The game's server didn't start: The game's content is missing", shown);
    }

    [Fact]
    public void Damaged_preferences_are_logged()
    {
        // A single brace is incomplete JSON, so reading it fails.
        File.WriteAllText(Path.Combine(_folder, "preferences.json"), "{");
        Run(["--content", _folder, "--data", _folder], ("DISPLAY", "")); // Without a screen, the game ends at once.
        // The entry exists although no window could open, so the preferences must be read before
        // the window is created.
        Assert.Contains("preferences.json could not be read", File.ReadAllText(Path.Combine(_folder, "game.log")));
    }

    [Fact]
    public void Missing_content_gives_a_clear_error_message()
    {
        // This folder is never created. The message names its "server" subfolder, which the game's
        // own server looks for.
        string none = Path.Combine(_folder, "none");
        var (code, message) = Run("--content", none, "--data", _folder);
        Assert.Equal(1, code);
        Assert.Equal(
            $"The game's server didn't start: The game's content is missing ({Path.Combine(none, "server")}).",
            message
        );
    }

    [Fact]
    public void Damaged_content_gives_a_clear_error_message()
    {
        // With this folder present but empty, the content counts as damaged instead of missing.
        Directory.CreateDirectory(Path.Combine(_folder, "program")); // Its files are missing.
        // Without --server, the game would first report that the content of its own server is missing.
        var (code, message) = Run("--content", _folder, "--data", _folder, "--server", "http://127.0.0.1:1");
        Assert.Equal(1, code);
        // Other messages may come before this one, so only the last line is compared.
        string lastLine = message.Split('\n')[^1];
        Assert.Equal($"The game's content is damaged ({_folder}). Please reinstall the game.", lastLine);
    }

    static (int Code, string Message) Run(params string[] arguments) => Run(arguments, null);

    /// <summary>
    /// Runs the game until it ends, with one more environment variable if it is given. The message
    /// has the standard output first and then the errors, whatever the order in which they were
    /// written.
    /// </summary>
    static (int Code, string Message) Run(string[] arguments, (string Name, string Value)? variable)
    {
        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "korvo"), arguments)
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        if (variable is var (name, value))
            start.Environment[name] = value;
        // The tests play no sound, even on a machine with a sound device.
        start.Environment["PULSE_SERVER"] = "/none";
        // Set after the caller's variable, so the sound stays off whatever a test passes.
        start.Environment["ALSA_CONFIG_PATH"] = start.Environment["PULSE_SERVER"];
        using var game = Process.Start(start);
        // Both outputs are read at the same time, and before waiting. A game that fills a pipe
        // which nobody reads would stop there and never end.
        var output = game.StandardOutput.ReadToEndAsync();
        var errors = game.StandardError.ReadToEndAsync();
        if (!game.WaitForExit(TimeSpan.FromMinutes(2)))
            game.Kill(true);
        // Kill doesn't wait for the end of the process, and ExitCode can only be read after it.
        game.WaitForExit();
        return (game.ExitCode, (output.Result + errors.Result).Trim());
    }
}
