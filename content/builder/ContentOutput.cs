namespace Korvo.ContentBuilder;

/// <summary>The files that a step makes.</summary>
public sealed class ContentOutput
{
    readonly SortedDictionary<string, byte[]> _files = new(StringComparer.Ordinal);

    internal IReadOnlyDictionary<string, byte[]> Files => _files;

    /// <summary>
    /// Adds a file. Its address in the game is its name without folder and ending ("config/ClientConfigs.json" is
    /// "ClientConfigs"); content/packs.txt decides by its whole path which labels it carries. What is below "server/"
    /// lies on the content server as it is; what is below "builtin/" comes with the program, to be read at once by
    /// name.
    /// </summary>
    public void Add(string path, byte[] bytes) => _files.Add(path, bytes);

    public void Add(string path, string text) => Add(path, System.Text.Encoding.UTF8.GetBytes(text));
}
