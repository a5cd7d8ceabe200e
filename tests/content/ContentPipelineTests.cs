/*
 * Runs ContentPipeline over small source trees in a temporary folder and checks the packs, the
 * catalog, the copied files and the errors. The constructor writes the labels and three sources
 * that every test starts from, and tests add to them or overwrite them with Write. Build writes to
 * a folder below the root and returns whether anything has changed. ReadCatalog and GetPack read
 * the result from the disk, so they need a finished build and show only the latest one. Two small
 * steps, one counting letters and one copying a file, show when a step runs.
 */
namespace Korvo.Tests.Content;

using Korvo.ContentBuilder;
using Korvo.Engine;

public sealed class ContentPipelineTests : IDisposable
{
    readonly string _root = Directory.CreateTempSubdirectory("korvo-builder-").FullName;

    string Sources => Path.Combine(_root, "sources");

    public ContentPipelineTests()
    {
        // Each line gives files a label. Here, "login.txt" has the label "Program".
        Write("packs.txt", "login.* Program # first screen\nfar/* Extra\n*.txt Tutorial\n*.word Tutorial");
        // Matches "*.txt" as well as "login.*", and the earlier line decides.
        Write("login.txt", "hello");
        Write("town/forge.txt", "fire");
        Write("far/cave.txt", "dark");
    }

    public void Dispose() => Directory.Delete(_root, true);

    /// <summary>
    /// Replaces a file that exists, so tests use it both to add a source and to change one.
    /// </summary>
    void Write(string path, string text)
    {
        path = Path.Combine(Sources, path);
        Directory.CreateDirectory(Path.GetDirectoryName(path));
        File.WriteAllText(path, text);
    }

    /// <summary>Counts the letters of words, either for each file or for all files together.</summary>
    sealed class LetterCountStep(bool isPerFile) : IContentStep
    {
        /// <summary>
        /// Which sources each run got, in the order of the runs. Runs can come from several threads
        /// at once, which is why adding takes a lock.
        /// </summary>
        public readonly List<string> Runs = [];
        public IReadOnlyList<string> Sources => ["*.word"];
        public bool IsPerFile => isPerFile;

        public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
        {
            // A single file gives "a", and both together give "a+b". The name of the output
            // follows from it.
            string names = string.Join('+', sources.Select(s => s.Name));
            lock (Runs)
                Runs.Add(names);
            // The run has been noted by now, so a failed one counts too. The message leaves out
            // the file, which the pipeline puts in front.
            if (sources.Any(s => s.ReadText() == ""))
                throw new ContentException("line 1: a word is missing");
            // Only the number of letters is written: "one" gives a file "words/a.txt" with the
            // text "3".
            output.AddFile($"words/{names}.txt", "" + sources.Sum(s => s.ReadText().Length));
        }
    }

    /// <summary>Copies a file that is not one of its own sources to "seen.txt".</summary>
    sealed class ForeignFileStep : IContentStep
    {
        public IReadOnlyList<string> Sources => [];
        /// <summary>
        /// Files named here are handed to Build like sources, but are not used up by the step, so
        /// forge.txt still gets packed itself.
        /// </summary>
        public IReadOnlyList<string> ReferencedFiles => ["town/*"];

        /// <summary>
        /// Single fails unless exactly one file matches, so a test with this step must not add
        /// another one to "town".
        /// </summary>
        public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output) =>
            output.AddFile("seen.txt", sources.Single().ReadText());
    }

    /// <summary>
    /// Makes a new pipeline for each call, as separate runs of the builder would. Steps are passed
    /// in, so a test can keep one and look at its runs.
    /// </summary>
    bool Build(string output, params IContentStep[] steps) =>
        new ContentPipeline(Sources, Path.Combine(_root, output), steps).Build();

    /// <summary>
    /// Slashes and an ordinal order make the lists equal on all systems, so that tests can compare
    /// them with fixed ones.
    /// </summary>
    string[] GetFiles(string folder) =>
        [
            .. Directory
                .GetFiles(Path.Combine(_root, folder), "*", SearchOption.AllDirectories)
                .Select(f => Path.GetRelativePath(Path.Combine(_root, folder), f).Replace('\\', '/'))
                .Order(StringComparer.Ordinal),
        ];

    ContentCatalog ReadCatalog(string output) =>
        ContentCatalog.Deserialize(File.ReadAllBytes(Path.Combine(_root, output, "server", "catalog.json")));

    [Fact]
    public void Files_with_the_same_label_are_packed_together()
    {
        Write("packs.txt", "far/* Extra\n* Tutorial"); // the labels
        Write("far/cave.txt", "dark");
        Write("far/lake.txt", "deep");
        Write("near.txt", "bright");
        Build("out");

        // Single also checks that no pack has more than one label. The files from the constructor
        // fall under "*" and add no third pack.
        Assert.Equal(["Extra", "Tutorial"], ReadCatalog("out").Packs.Select(pack => pack.Labels.Single()).Order());
        Assert.Equal(["Extra"], ReadCatalog("out").FindLocation("cave").Pack.Labels);
        Assert.Equal(GetPack("cave"), GetPack("lake"));
        Assert.NotEqual(GetPack("cave"), GetPack("near"));
    }

    /// <summary>
    /// Looks only into "out", and fails with a null reference if the catalog does not know the
    /// address.
    /// </summary>
    string GetPack(string address) => ReadCatalog("out").FindLocation(address).Pack.FileName;

    [Fact]
    public void Only_the_pack_with_the_label_Program_ships_with_the_program()
    {
        Write("packs.txt", "login.* Program # a comment\n* Tutorial"); // the labels
        Write("login.txt", "hello");
        Write("town.txt", "busy");
        Write("builtin/version.txt", "1");
        Build("out");

        // The pack of "login" stands last because GetFiles sorts by text and its name comes after
        // "catalog.json". The pack with town.txt is missing here, although the catalog lists it
        // below.
        Assert.Equal(
            [
                "builtin/PackCatalog/catalog.txt",
                "builtin/version.txt",
                "catalog.hash",
                "catalog.json",
                GetPack("login"),
            ],
            GetFiles("out/program")
        );
        Assert.Equal(["Program", "Tutorial"], ReadCatalog("out").Packs.Select(pack => pack.Labels.Single()).Order());
    }

    [Fact]
    public void The_program_knows_where_the_catalog_is_and_which_version_it_has()
    {
        Build("out");

        // The client replaces the beginning of the path by the address of its content server.
        const string path = "%need_replace%/catalog";
        // The size in bytes is the last of the four parts, after the hash, the name and the path.
        long size = new FileInfo(Path.Combine(_root, "out/server/catalog.json")).Length;
        Assert.Equal(
            $"{ReadCatalog("out").Hash};catalog;{path};{size}",
            File.ReadAllText(Path.Combine(_root, "out/program/builtin/PackCatalog/catalog.txt"))
        );
    }

    [Fact]
    public void Files_for_the_server_are_copied_instead_of_packed()
    {
        Write("server/locale/en.txt", "yes");
        Build("out");
        // The leading "server/" is dropped, so server/locale/en.txt ends up as locale/en.txt.
        Assert.Contains("locale/en.txt", GetFiles("out/server"));
        Assert.DoesNotContain(GetFiles("out/program"), file => file.EndsWith("en.txt"));
        Assert.Null(ReadCatalog("out").FindLocation("en"));
    }

    [Fact]
    public void A_step_only_runs_again_for_changed_files()
    {
        Write("a.word", "one");
        Write("b.word", "three");
        var step = new LetterCountStep(isPerFile: true);
        Assert.True(Build("out", step));
        // Sorted first, because files of a step that works on each alone need not be built in a
        // fixed order.
        Assert.Equal(["a", "b"], step.Runs.Order());

        step.Runs.Clear();
        Assert.False(Build("out", step)); // Nothing has changed.
        Assert.Empty(step.Runs);

        // Has to be read before the next build, which replaces the catalog.
        string oldPack = GetPack("a");
        // The new word needs another length. With three letters the step would write "3" again,
        // and the pack would have no reason to change.
        Write("a.word", "seven!");
        Assert.True(Build("out", step));
        // The result for "b" is used again, although both lie in the same pack.
        Assert.Equal(["a"], step.Runs);
        Assert.NotEqual(oldPack, GetPack("a"));
    }

    [Fact]
    public void A_deleted_file_disappears_from_the_catalog()
    {
        Write("a.word", "one");
        Write("b.word", "three");
        var step = new LetterCountStep(isPerFile: true);
        Build("out", step);
        Assert.NotNull(ReadCatalog("out").FindLocation("b"));

        step.Runs.Clear();
        File.Delete(Path.Combine(Sources, "b.word"));
        bool hasChanged = Build("out", step);
        Assert.True(hasChanged);
        Assert.Null(ReadCatalog("out").FindLocation("b"));
        // The removal counts as a change, yet no step has to run, since the result for "a" is
        // still good.
        Assert.Empty(step.Runs);
    }

    [Fact]
    public void A_changed_file_replaces_only_its_own_pack()
    {
        Write("packs.txt", "far/* Extra\n* Tutorial"); // Each label has its own pack.
        Write("changed.txt", "old");
        Write("neighbour.txt", "in the same pack");
        Write("far/other.txt", "in another pack");
        Build("out");
        string oldPack = GetPack("changed");
        string otherPack = GetPack("other");
        Assert.Equal(oldPack, GetPack("neighbour"));

        Write("changed.txt", "new");
        Build("out");
        Assert.NotEqual(oldPack, GetPack("changed"));
        // The unchanged neighbour moves along, because the whole pack gets a new name.
        Assert.Equal(GetPack("changed"), GetPack("neighbour"));
        Assert.Equal(otherPack, GetPack("other"));
        // The old pack is removed from the server folder and does not pile up there.
        Assert.DoesNotContain(oldPack, GetFiles("out/server"));
    }

    [Fact]
    public void A_file_that_a_step_only_reads_is_packed_too()
    {
        Build("out", new ForeignFileStep()); // The step copies forge.txt to seen.txt.
        Assert.NotNull(ReadCatalog("out").FindLocation("seen"));
        Assert.NotNull(ReadCatalog("out").FindLocation("forge"));
    }

    [Fact]
    public void A_step_runs_again_when_a_file_that_it_only_reads_has_changed()
    {
        string GetHash(string address) => ReadCatalog("out").FindLocation(address).Hash;

        // The step copies forge.txt to seen.txt.
        Build("out", new ForeignFileStep());
        string oldHash = GetHash("seen");
        // The copy has the same text as its source, so equal hashes show that the hash comes from
        // what is in a file and not from its name.
        Assert.Equal(oldHash, GetHash("forge"));

        Write("town/forge.txt", "cold ashes");
        Build("out", new ForeignFileStep());
        Assert.NotEqual(oldHash, GetHash("seen"));
        Assert.Equal(GetHash("seen"), GetHash("forge"));
    }

    [Fact]
    public void Identical_sources_give_identical_files()
    {
        Write("a.word", "one");
        Write("b.word", "three");

        // The step combines both words in one file, which is named after them in their order.
        Build("first", new LetterCountStep(isPerFile: false));
        // Uses a second folder, so that nothing from the first build can be taken over.
        Build("second", new LetterCountStep(isPerFile: false));
        Assert.NotNull(ReadCatalog("first").FindLocation("a+b"));

        // The names are compared first, so that the loop cannot miss a file which only the second
        // build has.
        Assert.Equal(GetFiles("first/server"), GetFiles("second/server"));
        foreach (string file in GetFiles("first/server"))
            Assert.Equal(
                File.ReadAllBytes(Path.Combine(_root, "first/server", file)),
                File.ReadAllBytes(Path.Combine(_root, "second/server", file))
            );
    }

    [Fact]
    public void A_failed_build_reports_all_errors_and_can_be_repeated()
    {
        Write("a.word", "");
        Write("b.word", "");
        // The failure of the first file does not stop the second, and the lines come in the order
        // of the names.
        string[] lines = Assert
            .Throws<ContentException>(() => Build("out", new LetterCountStep(isPerFile: true)))
            .Message.Split('\n');
        Assert.Equal(["a.word: line 1: a word is missing", "b.word: line 1: a word is missing"], lines);

        Write("a.word", "x");
        Write("b.word", "y");
        // Returns true, so the failed attempt has not been taken for a finished build.
        Assert.True(Build("out", new LetterCountStep(isPerFile: true)));
    }

    [Fact]
    public void Two_files_with_one_name_are_an_error()
    {
        // Files are found by their name without folder, so both would have the address "forge".
        Write("far/forge.txt", "another");
        Assert.Contains("far/forge.txt, town/forge.txt", Assert.Throws<ContentException>(() => Build("out")).Message);
    }

    [Fact]
    public void A_file_without_a_label_is_an_error()
    {
        // None of the four patterns from the constructor fits a ".png".
        Write("hero.png", "");
        Assert.Contains(
            "No line in packs.txt matches hero.png",
            Assert.Throws<ContentException>(() => Build("out")).Message
        );
    }

    [Fact]
    public void Simultaneous_builds_wait_for_each_other()
    {
        Write("a.word", "one");
        var step = new LetterCountStep(isPerFile: true);
        Parallel.For(0, 4, _ => Build("out", step));
        Assert.Single(step.Runs); // The other three builds find the result of the first one.
    }

    [Fact]
    public void Building_into_a_folder_with_other_files_is_refused()
    {
        Directory.CreateDirectory(Path.Combine(_root, "home/server"));
        File.WriteAllText(Path.Combine(_root, "home/server/Program.cs"), "precious");
        Assert.Throws<ContentException>(() => Build("home"));
        // The list is the same as before, so the refusal came before anything was written or
        // deleted.
        Assert.Equal(["server/Program.cs"], GetFiles("home"));
    }
}
