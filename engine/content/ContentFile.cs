namespace Korvo.Engine;

/// <summary>A file as it came out of its pack.</summary>
public sealed record ContentFile(string Address, string Extension, byte[] Bytes)
{
    /// <summary>Reads a loose file by its name without ending; null if there is none.</summary>
    internal static ContentFile Find(string folder, string name)
    {
        string place = Path.Combine(folder, Path.GetDirectoryName(name));
        string address = Path.GetFileName(name);
        string path = Directory.Exists(place)
            ? Directory.EnumerateFiles(place).FirstOrDefault(f => Path.GetFileNameWithoutExtension(f) == address)
            : null;
        return path == null ? null : new(address, Path.GetExtension(path), File.ReadAllBytes(path));
    }
}
