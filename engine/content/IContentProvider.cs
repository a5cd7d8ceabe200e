namespace Korvo.Engine;

/// <summary>
/// Finds, downloads and reads content. Initialisation, reading, catalogue updates and cache cleaning run on the content
/// work queue, one at a time. The other methods are called on the main thread, and sometimes <see cref="ReadFile"/> too.
/// The default implementations are for content that is never downloaded.
/// </summary>
public interface IContentProvider
{
    /// <summary>All available content. Empty until <see cref="Initialize"/> has run.</summary>
    ContentCatalog Catalog { get; }

    void Initialize();

    /// <summary>Returns how many bytes of these packs still have to be downloaded.</summary>
    long GetDownloadSize(IReadOnlyCollection<ContentPack> packs) => 0;

    /// <summary>
    /// Downloads the missing packs. The callback is called once, in a later frame on the main thread, with the error or
    /// null.
    /// </summary>
    ContentTransfer Download(IReadOnlyCollection<ContentPack> packs, Action<Exception> onCompleted) =>
        throw new InvalidOperationException("This provider has nothing to download.");

    /// <summary>Stops all downloads. The operations that wait for them fail.</summary>
    void CancelDownloads() { }

    /// <summary>Reads a file. Its pack must be on this device.</summary>
    byte[] ReadFile(ContentLocation location);

    /// <summary>
    /// Reads a file that came with the program, by its path without extension, such as "PackCatalog/catalog". Returns
    /// null if there is none. Works before <see cref="Initialize"/>.
    /// </summary>
    ContentFile ReadBuiltIn(string name);

    /// <summary>Returns the names of the catalogues that have a newer version.</summary>
    IReadOnlyList<string> GetCatalogUpdates() => [];

    void UpdateCatalogs(IReadOnlyCollection<string> names) { }

    /// <summary>Sets the folder for downloads until the program ends. Packs elsewhere can still be read.</summary>
    void SetDownloadFolder(string folder) { }

    /// <summary>Deletes cached packs that are not in the catalogue, or all. Returns whether any existed.</summary>
    bool CleanCache(bool all) => false;
}

/// <summary>Counts the bytes that an operation has to download. Other threads can change the numbers.</summary>
public class ContentTransfer
{
    public static readonly ContentTransfer None = new();

    public virtual long TotalBytes => 0;
    public virtual long DownloadedBytes => 0;

    /// <summary>From 0 to 1.</summary>
    public float Percent => TotalBytes > 0 ? (float)((double)DownloadedBytes / TotalBytes) : 0;
}
