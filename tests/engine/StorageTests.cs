/*
 * Tests Prefs, which keeps values by key in a JSON file, and SafeFile, which falls back to a
 * backup when a file is damaged. Prefs is static, so each test loads it from a path in its own
 * temporary folder, and Dispose detaches it again. One test starts this program as child
 * processes. WriteUntilKilled turns these into endless writers, and the test kills them and reads
 * what they left.
 */
namespace Korvo.Tests.Engine;

using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text.Json;
using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class StorageTests : IDisposable
{
    /// <summary>
    /// The environment variable that makes a process a writer. Its value is the path to write to.
    /// </summary>
    const string WriterVariable = "KORVO_TEST_WRITER";

    readonly RecordedFaults _faults = [];
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-storage-").FullName;
    string PrefsPath => Path.Combine(_folder, "prefs.json");

    public void Dispose()
    {
        // Must come before the folder is deleted, because Load first saves pending changes to the
        // old path. Afterwards Prefs has no file, and the next test starts without these values.
        Prefs.Load();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Preferences_are_saved_by_key_and_loaded_again()
    {
        Prefs.Load(PrefsPath);
        Prefs.Set("count", -3);
        Prefs.Set("volume", 0.25f);
        // Letters outside ASCII, quotes and a line break must all survive the way through JSON.
        Prefs.Set("name", "Ёж \"the\" smith\n");
        Prefs.Set("gone", 1);
        Prefs.Delete("gone");
        Prefs.Flush();

        Prefs.Load(); // Without a path, there are no stored values.
        Assert.False(Prefs.HasKey("count"));
        Prefs.Load(PrefsPath);
        Assert.Equal(-3, Prefs.GetInt("count"));
        Assert.Equal(0.25f, Prefs.GetFloat("volume"));
        Assert.Equal("Ёж \"the\" smith\n", Prefs.GetString("name"));
        Assert.False(Prefs.HasKey("gone"));
        Assert.Equal(7, Prefs.GetInt("gone", 7));
        Assert.Equal("", Prefs.GetString("gone"));
        Assert.Empty(_faults);
    }

    [Fact]
    public void A_missing_preference_has_the_requested_default_or_an_empty_value()
    {
        Prefs.Load(PrefsPath);

        Assert.Equal(7, Prefs.GetInt("missing", 7));
        Assert.Equal("", Prefs.GetString("missing"));
    }

    [Fact]
    public void A_text_that_is_read_as_a_number_gives_zero()
    {
        Prefs.Load(PrefsPath);
        Prefs.Set("name", "smith");
        Prefs.Load(PrefsPath); // Saves the change before it loads.

        Assert.Equal(0, Prefs.GetInt("name"));
        Assert.Empty(_faults);
    }

    [Fact]
    public void DeleteAll_also_deletes_preferences_that_were_already_saved()
    {
        Prefs.Load(PrefsPath);
        Prefs.Set("count", 3);
        // Puts the value on disk first. Without this, the test would only show that DeleteAll
        // drops unsaved changes.
        Prefs.Flush();

        Prefs.DeleteAll();

        Prefs.Load(PrefsPath); // Saves all changes before it loads.
        Assert.False(Prefs.HasKey("count"));
        Assert.Empty(_faults);
    }

    [Fact]
    public void A_damaged_file_is_replaced_by_its_previous_version()
    {
        Prefs.Load(PrefsPath);
        // Two saves are needed: the second makes version 1 the backup. When the file is then cut
        // off in the middle of a key, 1 is read and not 2, and the damage is reported as a single
        // fault.
        for (int i = 1; i <= 2; i++)
        {
            Prefs.Set("version", i);
            Prefs.Flush();
        }
        File.WriteAllText(PrefsPath, "{ \"versi");
        Prefs.Load(PrefsPath);
        Assert.Equal(1, Prefs.GetInt("version"));
        Assert.Single(_faults);
    }

    [Fact]
    public void Preferences_are_saved_every_few_seconds_and_at_once_on_Flush()
    {
        var disk = new InlineWorkQueue();
        var before = AsyncServices.Content;
        // The queue is shared by the whole process, so the finally block puts the previous one
        // back even if an assertion fails.
        AsyncServices.Content = disk;
        try
        {
            using var stage = new GameFixture();
            Prefs.Load(PrefsPath);
            Prefs.Set("volume", 1);
            stage.Step();
            Prefs.Set("seen", 1);
            // One frame is too early for a save, so there is no file yet and the result is null.
            Assert.Null(ReadPrefs());
            // Ten frames of half a second make 5 seconds, which must include a save of both
            // values.
            stage.Step(10, 0.5);
            Assert.Equal(["1", "1"], ReadPrefs().Values);

            // Important values are saved at once. When the other values are saved later, they must stay.
            Prefs.Set("volume", 2);
            // After 3 more seconds, 2 is either already saved or still waiting. In both cases, no
            // later save may bring it back over the 3 that is flushed next.
            stage.Step(6, 0.5);
            Prefs.Set("volume", 3);
            Prefs.Flush();
            Assert.Equal("3", ReadPrefs()["volume"]);
            stage.Step(10, 0.5);
            Assert.Equal("3", ReadPrefs()["volume"]);
        }
        finally
        {
            AsyncServices.Content = before;
        }

        // Reads the file itself and not the values in memory. Numbers are stored as text, hence
        // the comparison with "3".
        SortedDictionary<string, string> ReadPrefs() =>
            SafeFile.Read(PrefsPath, text => JsonSerializer.Deserialize<SortedDictionary<string, string>>(text));
    }

    [Theory]
    [InlineData("")]
    [InlineData("\0\0\0")]
    [InlineData("[1,")]
    public void The_backup_is_read_if_the_disk_has_damaged_the_file(string damaged)
    {
        // The second write turns "[1]" into the backup, which is the value expected once the file
        // is damaged.
        SafeFile.Write(PrefsPath, "[1]");
        SafeFile.Write(PrefsPath, "[1, 2]");
        File.WriteAllText(PrefsPath, damaged);

        Assert.Equal([1], SafeFile.Read(PrefsPath, Korvo.Protocol.Json.Read<List<int>>));
    }

    [Theory]
    [InlineData("avatar 1.png", true)]
    [InlineData("..", false)]
    [InlineData("../prefs.json", false)]
    [InlineData("a\\b", false)]
    [InlineData("C:", false)]
    [InlineData("a\0", false)]
    [InlineData("", false)]
    public void Only_plain_names_are_accepted_as_file_names(string name, bool isPlain)
    {
        // A plain name is joined to the folder. Separators, "..", a drive, a null character and an
        // empty name are refused, and the backslash and the colon are refused on every system.
        if (isPlain)
            Assert.Equal(Path.Combine(_folder, name), SafeFile.GetPath(_folder, name));
        else
            Assert.Throws<ArgumentException>(() => SafeFile.GetPath(_folder, name));
    }

    [Fact]
    public void Killing_the_process_while_writing_leaves_a_complete_file()
    {
        Parallel.For(
            0,
            40,
            new ParallelOptions { MaxDegreeOfParallelism = 8 },
            attempt =>
            {
                // Starts this program again. With the variable, it only runs WriteUntilKilled.
                string path = Path.Combine(_folder, $"{attempt}.json");
                var start = new ProcessStartInfo(Environment.ProcessPath) { RedirectStandardOutput = true };
                start.Environment[WriterVariable] = path;
                using var writer = Process.Start(start);

                // Attempt 7, for example, waits for 1 + 7 % 5 = 3 reports (0, 1 and 2), so written
                // ends as 2.
                int writesBeforeKill = 1 + attempt % 5; // so that the attempts end at different moments
                int written = 0;
                for (int i = 0; i < writesBeforeKill; i++)
                    written = int.Parse(writer.StandardOutput.ReadLine());
                writer.Kill();
                // Only when the process has ended can its file no longer change while it is read.
                writer.WaitForExit();

                // SafeFile also finds the backup, which is all that Windows may keep if a replacement is interrupted.
                var saved = SafeFile.Read(path, text => JsonSerializer.Deserialize<Dictionary<string, string>>(text));
                // Both values are set to the same number in each round, so they differ only if the
                // file mixes two rounds.
                Assert.Equal(saved["first"], saved["last"]);
                // The writer may have finished further rounds before it was killed, so the number
                // can be higher. A lower one would mean that a reported save was lost.
                Assert.True(int.Parse(saved["first"]) >= written);
            }
        );
        Assert.Empty(_faults);
    }

    /// <summary>Turns this program into the process that is killed. It keeps writing, and reports each time.</summary>
    [ModuleInitializer]
    internal static void WriteUntilKilled()
    {
        // A module initializer runs before other code of this assembly. In a normal test run the
        // variable is missing and this returns at once. In a child process the loop below never
        // ends, so no tests start there.
        if (Environment.GetEnvironmentVariable(WriterVariable) is not { } path)
            return;
        Prefs.Load(path);
        for (int i = 0; ; i++)
        {
            Prefs.Set("first", i);
            // The long text makes each write take longer, so that a kill is more likely to hit
            // one. The letter changes each round and starts again at "a" after 26.
            Prefs.Set("filling", new string((char)('a' + i % 26), 300_000));
            Prefs.Set("last", i);
            Prefs.Flush();
            // Printed only after Flush has returned, so a number the test has read stands for a
            // completed save.
            Console.WriteLine(i);
        }
    }
}
