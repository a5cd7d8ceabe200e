namespace Korvo.ContentBuilder;

/// <summary>The files that a content step creates.</summary>
public sealed class ContentOutput
{
    readonly SortedDictionary<string, byte[]> _files = new(StringComparer.Ordinal);

    internal IReadOnlyDictionary<string, byte[]> Files => _files;

    /// <summary>
    /// Adds a file. The game loads it by its name without folder and extension: "config/ClientConfigs.json" becomes
    /// "ClientConfigs". content/packs.txt assigns labels to it by its whole path. Files below "server/" are published
    /// on the content server as they are, and files below "builtin/" ship with the program, which reads them directly
    /// by name.
    /// </summary>
    public void AddFile(string path, byte[] bytes) => _files.Add(path, bytes);

    public void AddFile(string path, string text) => AddFile(path, System.Text.Encoding.UTF8.GetBytes(text));
}
