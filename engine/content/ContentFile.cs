namespace Korvo.Engine;

/// <summary>The address and content of a file that was read from a pack or folder.</summary>
public sealed record ContentFile(string Address, string Extension, byte[] Bytes)
{
    /// <summary>Reads a file by its name without extension, or returns null if there is none.</summary>
    internal static ContentFile ReadOrNull(string folder, string name)
    {
        string subfolder = Path.Combine(folder, Path.GetDirectoryName(name));
        if (!Directory.Exists(subfolder))
            return null;

        string fileName = Path.GetFileName(name);
        string path = Directory
            .EnumerateFiles(subfolder)
            .FirstOrDefault(f => Path.GetFileNameWithoutExtension(f) == fileName);
        return path == null ? null : new(fileName, Path.GetExtension(path), File.ReadAllBytes(path));
    }
}
