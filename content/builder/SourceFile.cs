namespace Korvo.ContentBuilder;

/// <summary>A source file below content/.</summary>
/// <param name="Path">Relative to content/, with forward slashes.</param>
public sealed record SourceFile(string Path, string FullPath)
{
    public string Name => System.IO.Path.GetFileNameWithoutExtension(Path);

    /// <param name="folder">A folder below content/, with a slash at its end.</param>
    public bool IsIn(string folder) => Path.StartsWith(folder, StringComparison.Ordinal);

    public byte[] ReadBytes() => File.ReadAllBytes(FullPath);

    public string ReadText() => File.ReadAllText(FullPath);
}
