/*
 * Lists the content files and gives each one the hash from which ContentPipeline makes its cache
 * keys. The constructor finds and sorts the files, then fills Hashes in parallel, with one entry
 * for each path in Files. ContentPipeline saves these entries after a build and passes them back
 * as "known" in the next one.
 */
namespace Korvo.ContentBuilder;

using System.Collections.Concurrent;
using System.IO.Enumeration;
using Korvo.Engine;

/// <summary>
/// The source files below content/ with their hashes. A file is not read again if its size and time have not changed
/// since the last build.
/// </summary>
sealed class SourceFolder
{
    /// <summary>The size, time and hash of a file in the last build.</summary>
    public sealed record FileFingerprint(long Size, long Time, string Hash);

    static readonly string[] IgnoredExtensions = [".cs", ".csproj", ".md"];
    /// <summary>
    /// Skipped only directly below the root. A folder such as "windows/bin" is still read.
    /// </summary>
    static readonly string[] IgnoredFolders = ["bin", "obj", "builder"];

    public SourceFolder(string root, IReadOnlyDictionary<string, FileFingerprint> known)
    {
        var hashes = new ConcurrentDictionary<string, FileFingerprint>();
        // The pipeline hashes the files in this order, so a changing order would change its keys
        // and cause needless builds.
        Files = [.. FindFiles(root).OrderBy(f => f.Path, StringComparer.Ordinal)];
        Parallel.ForEach(
            Files,
            file =>
            {
                var info = new FileInfo(file.FullPath);
                long size = info.Length;
                long time = info.LastWriteTimeUtc.Ticks;
                // A file with a new time but the same bytes is read again, but gets the same hash
                // and so causes no rebuild.
                bool isUnchanged = known.TryGetValue(file.Path, out var last) && last.Size == size && last.Time == time;
                hashes[file.Path] = isUnchanged
                    ? last
                    : new FileFingerprint(size, time, ContentCatalog.ComputeHash(file.ReadBytes()));
            }
        );
        Hashes = hashes;
    }

    public IReadOnlyList<SourceFile> Files { get; }
    public IReadOnlyDictionary<string, FileFingerprint> Hashes { get; }

    public static IEnumerable<SourceFile> FindFiles(string root) =>
        new FileSystemEnumerable<SourceFile>(
            root,
            (ref FileSystemEntry entry) =>
            {
                string path = entry.ToFullPath();
                return new SourceFile(Path.GetRelativePath(root, path).Replace('\\', '/'), path);
            },
            new EnumerationOptions { RecurseSubdirectories = true }
        )
        {
            ShouldIncludePredicate = (ref FileSystemEntry entry) =>
                !entry.IsDirectory && !IgnoredExtensions.Contains(Path.GetExtension(entry.FileName).ToString()),
            ShouldRecursePredicate = (ref FileSystemEntry entry) =>
                entry.Directory.Length > root.Length || !IgnoredFolders.Contains(entry.FileName.ToString()),
        };

    /// <summary>
    /// Upper and lower case differ, and the pattern must cover the whole path: "*.txt" matches
    /// "texts/a.txt", but "texts" does not.
    /// </summary>
    public static bool Matches(string pattern, string path) =>
        FileSystemName.MatchesSimpleExpression(pattern, path, ignoreCase: false);
}
