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
