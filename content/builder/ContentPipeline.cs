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
public sealed class ContentPipeline(string sources, string output, IReadOnlyList<IContentStep> steps = null)
{
    const string RulesFile = "packs.txt";

    sealed record State(string Key, Dictionary<string, SourceFolder.FileFingerprint> Sources);

    /// <summary>One run of a step, for a single source or for all of them.</summary>
    sealed record Job(IContentStep Step, IReadOnlyList<SourceFile> Sources, string Key);

    readonly IReadOnlyList<IContentStep> _steps = steps ?? CreateSteps();
    string StateFile => Path.Combine(output, "state.json");
    string CacheRoot => Path.Combine(output, "made");

    // Debug and Release builds compile this program differently, so each has its own cache and does not delete the
    // other's.
    string CacheFolder =>
        Path.Combine(
            CacheRoot,
            typeof(ContentPipeline).Assembly.GetCustomAttribute<AssemblyConfigurationAttribute>().Configuration
        );

    static IReadOnlyList<IContentStep> CreateSteps() =>
        [
            .. typeof(ContentPipeline)
                .Assembly.GetTypes()
                .Where(t =>
                    !t.IsAbstract && t.IsAssignableTo(typeof(IContentStep)) && t.GetConstructor(Type.EmptyTypes) != null
                )
                .OrderBy(t => t.FullName, StringComparer.Ordinal)
                .Select(t => (IContentStep)Activator.CreateInstance(t)),
        ];

    /// <summary>
    /// Builds what has changed. Returns false if nothing has. If another process builds into the same folder, waits for
    /// it first.
    /// </summary>
    public bool Build()
    {
        using var mutex = new Mutex(ComputeHash([Path.GetFullPath(output)]), new() { CurrentSessionOnly = false });
        try
        {
            mutex.WaitOne();
        }
        catch (AbandonedMutexException) { } // The other process was ended.
        try
        {
            return BuildChanges();
        }
        finally
        {
            mutex.ReleaseMutex();
        }
    }

    bool BuildChanges()
    {
        var previousState = ReadState();
        var folder = new SourceFolder(sources, previousState.Sources);
        var jobs = _steps.SelectMany(step => CreateJobs(step, folder)).ToArray();
        var copied = folder.Files.Where(f => f.Path != RulesFile && !_steps.Any(s => IsSource(s, f))).ToArray();

        string key = ComputeHash([
            CodeVersion,
            .. jobs.Select(j => j.Key),
            .. copied.Append(GetRulesFile(folder)).Select(f => f.Path + folder.Hashes[f.Path].Hash),
        ]);
        if (key == previousState.Key)
            return false;

        // Refuses a folder that no build has created, because old files are deleted from the output.
        if (
            !Directory.Exists(CacheRoot)
            && Directory.Exists(output)
            && Directory.EnumerateFileSystemEntries(output).Any()
        )
            throw new ContentException($"{output} already contains other files. Choose an empty folder.");

        // Without the state file, a build that fails or is stopped does not count as finished.
        Directory.CreateDirectory(CacheFolder);
        File.Delete(StateFile);
        RunJobs(jobs);

        var files = jobs.SelectMany(ReadBuiltFiles)
            .Concat(copied.Select(f => new BuiltFile(f.Path, folder.Hashes[f.Path].Hash, f.ReadBytes)))
            .ToArray();
        new PackWriter(output, new LabelRules(GetRulesFile(folder).ReadText())).Write(files);

        var needed = jobs.Select(GetCachePath).ToHashSet();
        foreach (string old in Directory.GetFiles(CacheFolder))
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
        catch (JsonException) { } // A damaged file counts as missing.
        return new State(null, []);
    }

    SourceFile GetRulesFile(SourceFolder folder) =>
        folder.Files.FirstOrDefault(f => f.Path == RulesFile)
        ?? throw new ContentException($"{Path.Combine(sources, RulesFile)} is missing.");

    // ---- steps ----

    static bool IsSource(IContentStep step, SourceFile file) => MatchesAny(step.Sources, file);

    internal static bool IsInput(IContentStep step, SourceFile file) =>
        IsSource(step, file) || MatchesAny(step.ReferencedFiles, file);

    static bool MatchesAny(IReadOnlyList<string> patterns, SourceFile file) =>
        patterns.Any(pattern => SourceFolder.Matches(pattern, file.Path));

    static IEnumerable<Job> CreateJobs(IContentStep step, SourceFolder folder)
    {
        var inputs = folder.Files.Where(f => IsInput(step, f)).ToArray();
        IEnumerable<SourceFile[]> parts = step.IsPerFile ? inputs.Chunk(1) : [inputs];
        foreach (var part in parts)
        {
            string key = ComputeHash([
                step.CodeVersion ?? CodeVersion,
                step.GetType().FullName,
                .. part.Select(f => f.Path + folder.Hashes[f.Path].Hash),
            ]);
            yield return new Job(step, part, key);
        }
    }

    string GetCachePath(Job job) => Path.Combine(CacheFolder, job.Key + ".zip");

    void RunJobs(Job[] jobs)
    {
        var failures = new List<string>();
        Parallel.ForEach(
            jobs.Where(j => !File.Exists(GetCachePath(j))),
            job =>
            {
                try
                {
                    var built = new ContentOutput();
                    job.Step.Build(job.Sources, built);

                    // A file that is only partly written must not count as built.
                    string unfinishedPath = GetCachePath(job) + ".part";
                    PackFile.Write(unfinishedPath, built.Files.Select(f => (f.Key, f.Value)), compressed: false);
                    File.Move(unfinishedPath, GetCachePath(job), overwrite: true);
                }
                catch (Exception e)
                {
                    string message = e is ContentException ? e.Message : e.ToString();
                    bool hasLocation = message.StartsWith("content/", StringComparison.Ordinal);
                    string name = job.Step.IsPerFile ? job.Sources[0].Path : job.Step.GetType().Name;
                    lock (failures)
                        failures.Add(hasLocation ? message : $"{name}: {message}");
                }
            }
        );
        if (failures.Count > 0)
            throw new ContentException(string.Join("\n", failures.Order(StringComparer.Ordinal)));
    }

    IEnumerable<BuiltFile> ReadBuiltFiles(Job job)
    {
        using var pack = new PackFile(GetCachePath(job));
        foreach (string name in pack.FileNames)
        {
            byte[] bytes = pack.ReadFile(name);
            yield return new BuiltFile(name, ContentCatalog.ComputeHash(bytes), () => bytes);
        }
    }

    // ---- cache keys ----

    /// <summary>Identifies the compiled code of the builder, and changes with it.</summary>
    static readonly string CodeVersion = string.Join(
        "",
        new[] { typeof(ContentPipeline).Assembly }
            .Concat(
                typeof(ContentPipeline)
                    .Assembly.GetReferencedAssemblies()
                    .Where(a => a.Name.StartsWith("Korvo.", StringComparison.Ordinal))
                    .OrderBy(a => a.Name, StringComparer.Ordinal)
                    .Select(Assembly.Load)
            )
            .Select(a => a.ManifestModule.ModuleVersionId)
    );

    internal static string ComputeHash(IEnumerable<string> parts) =>
        ContentCatalog.ComputeHash(System.Text.Encoding.UTF8.GetBytes(string.Join('\n', parts)));
}

/// <summary>A built file that is ready for a pack.</summary>
sealed record BuiltFile(string Path, string Hash, Func<byte[]> Read)
{
    public string Name => System.IO.Path.GetFileName(Path);
    public string Address => System.IO.Path.GetFileNameWithoutExtension(Path);

    public bool IsIn(string folder) => Path.StartsWith(folder, StringComparison.Ordinal);
}
