namespace Korvo.ContentBuilder;

/// <summary>
/// Turns some of the sources below content/ into files for the packs. Every class that implements this
/// and has a constructor without parameters takes part; steps run side by side and do not see each other's files.
/// A step runs again when one of its sources, or the builder's own code, has changed.
/// </summary>
public interface IContentStep
{
    /// <summary>What it reads, as patterns below content/ where * stands for anything, "/" included: "texts/*.txt". Empty if all it needs is code.</summary>
    IReadOnlyList<string> Sources { get; }

    /// <summary>True: built for each source alone, so that one changed file costs one file.</summary>
    bool OneByOne => false;

    /// <summary>Must give the same files for the same sources: no dates, no random numbers, no order of a hash table.</summary>
    void Build(IReadOnlyList<SourceFile> sources, ContentOutput output);
}

/// <summary>A source below content/.</summary>
/// <param name="Path">Relative to content/, with forward slashes.</param>
public sealed record SourceFile(string Path, string FullPath)
{
    public string Name => System.IO.Path.GetFileNameWithoutExtension(Path);
    public byte[] ReadBytes() => File.ReadAllBytes(FullPath);
    public string ReadText() => File.ReadAllText(FullPath);
}

/// <summary>The files that a step makes.</summary>
public sealed class ContentOutput
{
    readonly SortedDictionary<string, byte[]> _files = new(StringComparer.Ordinal);

    internal IReadOnlyDictionary<string, byte[]> Files => _files;

    /// <summary>
    /// Adds a file. Its address in the game is its name without folder and ending ("config/ClientConfigs.json" is "ClientConfigs");
    /// content/packs.txt decides by its whole path which labels it carries. What is below "server/" lies on the content server
    /// as it is; what is below "builtin/" comes with the program, to be read at once by name.
    /// </summary>
    public void Add(string path, byte[] bytes) => _files.Add(path, bytes);

    public void Add(string path, string text) => Add(path, System.Text.Encoding.UTF8.GetBytes(text));
}
