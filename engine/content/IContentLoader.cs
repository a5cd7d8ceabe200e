namespace Korvo.Engine;

/// <summary>Creates assets from the bytes of files. There is one loader for each kind of asset.</summary>
public interface IContentLoader
{
    bool CanLoad(Type assetType);

    /// <summary>Whether the loader supports this file format. One type of asset can have several formats.</summary>
    bool CanRead(string extension) => true;

    /// <summary>Called on the content work queue, so it must not use the scene, the window or the GPU.</summary>
    object Load(ContentFile file, Type assetType);

    /// <summary>Called on the main thread when the asset has no references left.</summary>
    void Unload(object asset) => (asset as IDisposable)?.Dispose();
}
