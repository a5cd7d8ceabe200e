namespace Korvo.Engine;

/// <summary>The address and content of a file that was read from a pack or folder.</summary>
public sealed record ContentFile(string Address, string Extension, byte[] Bytes)
{
    /// <summary>Reads a file by its name without extension, or returns null if there is none.</summary>
    internal static ContentFile ReadOrNull(string folder, string name)
    {
        string place = Path.Combine(folder, Path.GetDirectoryName(name));
        string address = Path.GetFileName(name);
        string path = Directory.Exists(place)
            ? Directory.EnumerateFiles(place).FirstOrDefault(f => Path.GetFileNameWithoutExtension(f) == address)
            : null;
        return path == null ? null : new(address, Path.GetExtension(path), File.ReadAllBytes(path));
    }
}
