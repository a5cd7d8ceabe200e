namespace Korvo.Engine;

/// <summary>Turns the bytes of a file into an asset. One is registered for each kind of asset.</summary>
public interface IContentLoader
{
    bool CanLoad(Type assetType);

    /// <summary>Files of several kinds can become assets of one type.</summary>
    bool CanRead(string extension) => true;

    /// <summary>Runs on the content lane: must not touch the scene, the window or the GPU.</summary>
    object Load(ContentFile file, Type assetType);

    /// <summary>Nobody holds the asset any more; called on the main thread.</summary>
    void Unload(object asset) => (asset as IDisposable)?.Dispose();
}

/// <summary>A file as it came out of its pack.</summary>
public sealed record ContentFile(string Address, string Extension, byte[] Bytes)
{
    /// <summary>Reads a loose file by its name without ending; null if there is none.</summary>
    internal static ContentFile Find(string folder, string name)
    {
        string place = Path.Combine(folder, Path.GetDirectoryName(name)), address = Path.GetFileName(name);
        string path = !Directory.Exists(place) ? null
            : Directory.GetFiles(place, address + ".*").FirstOrDefault(f => Path.GetFileNameWithoutExtension(f) == address);
        return path == null ? null : new(address, Path.GetExtension(path), File.ReadAllBytes(path));
    }
}
