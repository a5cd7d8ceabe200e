namespace Korvo.Engine;

using System.Buffers;
using System.Text;

/// <summary>
/// Writes files so that a crash cannot damage them: there is always either the old or the new version. The old one is
/// also kept as a backup, in case the disk damages the new one. If you delete a file, also delete its backup (".old"),
/// which <see cref="Read"/> would use instead.
/// </summary>
public static class SafeFile
{
    const string BackupExtension = ".old";
    const int MaxNameLength = 200;

    static readonly SearchValues<char> ForbiddenCharacters = SearchValues.Create([
        .. "/\\:*?\"<>|",
        .. Enumerable.Range(0, 32).Select(c => (char)c),
    ]);

    /// <summary>
    /// Returns the path of a file in this folder. Throws if the name could lead to another folder, because names can
    /// come from outside.
    /// </summary>
    public static string GetPath(string folder, string name)
    {
        if (
            string.IsNullOrWhiteSpace(name)
            || name.Length > MaxNameLength
            || name.AsSpan().ContainsAny(ForbiddenCharacters)
            || name[^1] is '.' or ' ' // Windows ignores these at the end, and ".." is the folder above.
        )
            throw new ArgumentException($"\"{name}\" is not a valid file name", nameof(name));
        return Path.Combine(folder, name);
    }

    public static void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path)));
        string temporaryPath = path + ".new";
        var options = new FileStreamOptions
        {
            Mode = FileMode.Create,
            Access = FileAccess.Write,
            Share = FileShare.None,
        };
        // Only the user may read these files, because some contain the data for his sign-in.
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;

        using (var file = new FileStream(temporaryPath, options))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }

        if (File.Exists(path))
            File.Replace(temporaryPath, path, path + BackupExtension);
        else
            File.Move(temporaryPath, path);
    }

    /// <summary>
    /// Reads the file or, if that fails, the backup. Returns the default value if both fail. Null also counts as a
    /// failure: a JSON parser returns it for a file that the disk has emptied.
    /// </summary>
    public static T Read<T>(string path, Func<string, T> parse)
    {
        string[] candidates = [path, path + BackupExtension];
        foreach (string candidate in candidates)
        {
            try
            {
                if (File.Exists(candidate) && parse(File.ReadAllText(candidate)) is { } content)
                    return content;
            }
            catch (Exception e)
            {
                Faults.Report(e, $"{candidate} could not be read");
            }
        }
        return default;
    }
}
