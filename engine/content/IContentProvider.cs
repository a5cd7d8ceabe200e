namespace Korvo.Engine;

/// <summary>
/// Where content comes from. Every method that touches files runs on the content lane, one at a time;
/// <see cref="Fetch"/> and <see cref="MissingBytes"/> belong to the main thread.
/// Content that is always there need not say anything about downloads.
/// </summary>
public interface IContentProvider
{
    /// <summary>What there is; empty until <see cref="Initialize"/> has run.</summary>
    ContentCatalog Catalog { get; }

    void Initialize();

    /// <summary>How many bytes of these packs are not on this device yet.</summary>
    long MissingBytes(IReadOnlyCollection<ContentPack> packs) => 0;

    /// <summary>
    /// Brings missing packs to the device. <paramref name="done"/> runs once, on the main thread in a later frame, with
    /// what went wrong or null.
    /// </summary>
    ContentTransfer Fetch(IReadOnlyCollection<ContentPack> packs, Action<Exception> done) =>
        throw new InvalidOperationException("Nothing is ever missing.");

    /// <summary>Stops all downloads; whoever waits for one hears of a failure.</summary>
    void CancelDownloads() { }

    /// <summary>The bytes of a file whose pack is on the device.</summary>
    byte[] Read(ContentLocation location);

    /// <summary>
    /// A file that came with the program, by name without ending ("PackCatalog/catalog"); null if there is none. Needs
    /// no catalogue.
    /// </summary>
    ContentFile ReadBuiltIn(string name);

    /// <summary>The names of catalogues that have a newer version.</summary>
    IReadOnlyList<string> FindCatalogUpdates() => [];

    void UpdateCatalogs(IReadOnlyCollection<string> names) { }

    /// <summary>
    /// Has packs downloaded into this folder for the rest of the run. What lies elsewhere is still read.
    /// </summary>
    void DownloadTo(string folder) { }

    /// <summary>
    /// Removes cached packs that the catalogue no longer names, or all of them; true if there were any.
    /// </summary>
    bool CleanCache(bool all) => false;
}

/// <summary>The bytes that an operation waits for. Numbers may change on another thread.</summary>
public class ContentTransfer
{
    public static readonly ContentTransfer None = new();

    public virtual long TotalBytes => 0;
    public virtual long DownloadedBytes => 0;

    /// <summary>From 0 to 1.</summary>
    public float Percent => TotalBytes > 0 ? (float)((double)DownloadedBytes / TotalBytes) : 0;
}
