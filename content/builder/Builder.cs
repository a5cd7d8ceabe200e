namespace Korvo.ContentBuilder;

using System.Reflection;
using System.Text.Json;
using Korvo.Engine;

/// <summary>
/// Builds the sources into packs. The output of each step is cached under a hash of everything that it was made from,
/// so that only changed content is built again.
/// </summary>
/// <param name="sources">The folder content/.</param>
/// <param name="output">
/// The folder to write to: "server" is for the content server, "program" is for files that ship with the program, and
/// "made" is the cache for the next build.
/// </param>
public sealed class Builder(string sources, string output, IReadOnlyList<IContentStep> steps = null)
{
    const string RulesFile = "packs.txt";

    sealed record State(string Key, Dictionary<string, SourceFolder.Known> Sources);

    /// <summary>One run of a step, for a single source or for all of them.</summary>
    sealed record Job(IContentStep Step, IReadOnlyList<SourceFile> Sources, string Key);

    readonly IReadOnlyList<IContentStep> _steps = steps ?? AllSteps();
    string StateFile => Path.Combine(output, "state.json");
    string AllMade => Path.Combine(output, "made");

    // Debug and Release builds compile this program differently, so each has its own cache and does not delete the
    // other's.
    string Made =>
        Path.Combine(
            AllMade,
            typeof(Builder).Assembly.GetCustomAttribute<AssemblyConfigurationAttribute>().Configuration
        );

    static IReadOnlyList<IContentStep> AllSteps() =>
        [
            .. typeof(Builder)
                .Assembly.GetTypes()
                .Where(t =>
                    !t.IsAbstract && t.IsAssignableTo(typeof(IContentStep)) && t.GetConstructor(Type.EmptyTypes) != null
                )
                .OrderBy(t => t.FullName, StringComparer.Ordinal)
                .Select(t => (IContentStep)Activator.CreateInstance(t)),
        ];

    /// <summary>Builds what has changed. Returns false if nothing has.</summary>
    public bool Build()
    {
        var before = ReadState();
        var folder = new SourceFolder(sources, before.Sources);
        var jobs = _steps.SelectMany(step => JobsOf(step, folder)).ToArray();
        var copied = folder.Files.Where(f => f.Path != RulesFile && !_steps.Any(s => Claims(s, f))).ToArray();

        string key = Hash([
            CodeVersion,
            .. jobs.Select(j => j.Key),
            .. copied.Append(Rules(folder)).Select(f => f.Path + folder.Hashes[f.Path].Hash),
        ]);
        if (key == before.Key)
            return false;

        // Refuses a folder that no build has created, because old files are deleted from the output.
        if (
            !Directory.Exists(AllMade)
            && Directory.Exists(output)
            && Directory.EnumerateFileSystemEntries(output).Any()
        )
            throw new ContentException($"{output} holds other files. Please name an empty folder.");

        // Without the state file, a build that fails or is stopped does not count as finished.
        Directory.CreateDirectory(Made);
        File.Delete(StateFile);
        Run(jobs);

        var files = jobs.SelectMany(FilesOf)
            .Concat(copied.Select(f => new BuiltFile(f.Path, folder.Hashes[f.Path].Hash, f.ReadBytes)))
            .ToArray();
        new PackWriter(output, new LabelRules(Rules(folder).ReadText())).Write(files);

        var needed = jobs.Select(MadeBy).ToHashSet();
        foreach (string old in Directory.GetFiles(Made))
            if (!needed.Contains(old))
                File.Delete(old);
        File.WriteAllBytes(StateFile, JsonSerializer.SerializeToUtf8Bytes(new State(key, new(folder.Hashes))));
        return true;
    }

    State ReadState()
    {
        try
        {
            if (File.Exists(StateFile))
                return JsonSerializer.Deserialize<State>(File.ReadAllBytes(StateFile));
        }
        catch (JsonException) { }
        return new State(null, []);
    }

    SourceFile Rules(SourceFolder folder) =>
        folder.Files.FirstOrDefault(f => f.Path == RulesFile)
        ?? throw new ContentException($"{Path.Combine(sources, RulesFile)} is missing.");

    // ---- steps ----

    static bool Claims(IContentStep step, SourceFile file) => Fits(step.Sources, file);

    internal static bool Reads(IContentStep step, SourceFile file) => Claims(step, file) || Fits(step.LooksAt, file);

    static bool Fits(IReadOnlyList<string> patterns, SourceFile file) =>
        patterns.Any(pattern => SourceFolder.Matches(pattern, file.Path));

    static IEnumerable<Job> JobsOf(IContentStep step, SourceFolder folder)
    {
        var mine = folder.Files.Where(f => Reads(step, f)).ToArray();
        foreach (SourceFile[] part in step.OneByOne ? mine.Chunk(1) : [mine])
            yield return new Job(
                step,
                part,
                Hash([
                    step.CodeVersion ?? CodeVersion,
                    step.GetType().FullName,
                    .. part.Select(f => f.Path + folder.Hashes[f.Path].Hash),
                ])
            );
    }

    string MadeBy(Job job) => Path.Combine(Made, job.Key + ".zip");

    void Run(Job[] jobs)
    {
        var failures = new List<string>();
        Parallel.ForEach(
            jobs.Where(j => !File.Exists(MadeBy(j))),
            job =>
            {
                try
                {
                    var made = new ContentOutput();
                    job.Step.Build(job.Sources, made);
                    string aside = MadeBy(job) + ".part";
                    PackFile.Write(aside, made.Files.Select(f => (f.Key, f.Value)), compressed: false);
                    File.Move(aside, MadeBy(job), true);
                }
                catch (Exception e)
                {
                    string told = e is ContentException ? e.Message : e.ToString();
                    string name = job.Step.OneByOne ? job.Sources[0].Path : job.Step.GetType().Name;
                    // Most messages already begin with the location of the error.
                    lock (failures)
                        failures.Add(told.StartsWith("content/", StringComparison.Ordinal) ? told : $"{name}: {told}");
                }
            }
        );
        if (failures.Count > 0)
            throw new ContentException(string.Join("\n", failures.Order(StringComparer.Ordinal)));
    }

    IEnumerable<BuiltFile> FilesOf(Job job)
    {
        using var pack = new PackFile(MadeBy(job));
        foreach (string name in pack.Names)
        {
            byte[] bytes = pack.ReadFile(name);
            yield return new BuiltFile(name, ContentCatalog.ComputeHash(bytes), () => bytes);
        }
    }

    // ---- cache keys ----

    /// <summary>Identifies the compiled code of the builder, and changes with it.</summary>
    static readonly string CodeVersion = string.Join(
        "",
        new[] { typeof(Builder).Assembly }
            .Concat(
                typeof(Builder)
                    .Assembly.GetReferencedAssemblies()
                    .Where(a => a.Name.StartsWith("Korvo.", StringComparison.Ordinal))
                    .OrderBy(a => a.Name, StringComparer.Ordinal)
                    .Select(Assembly.Load)
            )
            .Select(a => a.ManifestModule.ModuleVersionId)
    );

    internal static string Hash(IEnumerable<string> parts) =>
        ContentCatalog.ComputeHash(System.Text.Encoding.UTF8.GetBytes(string.Join('\n', parts)));
}

/// <summary>A built file that is ready for a pack.</summary>
sealed record BuiltFile(string Path, string Hash, Func<byte[]> Read)
{
    public string Name => System.IO.Path.GetFileName(Path);
    public string Address => System.IO.Path.GetFileNameWithoutExtension(Path);

    public bool IsIn(string folder) => Path.StartsWith(folder, StringComparison.Ordinal);
}
