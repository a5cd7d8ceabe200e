namespace Korvo.Workshop;

using System.Collections.Concurrent;
using Korvo.Engine;

/// <summary>
/// The content of a device. Files of shared packs are read only once per process. A pack is shared if
/// <see cref="BuiltContent.InstallTo"/> has linked it, or if it ships with the program.
/// </summary>
sealed class SharedContentProvider(IContentProvider device, string data) : IContentProvider
{
    static readonly ConcurrentDictionary<(string Name, string Hash), byte[]> CachedFiles = [];

    public ContentCatalog Catalog => device.Catalog;

    public byte[] ReadFile(ContentLocation location) =>
        IsShared(location.Pack)
            ? CachedFiles.GetOrAdd((location.FileName, location.Hash), _ => device.ReadFile(location))
            : device.ReadFile(location);

    bool IsShared(ContentPack pack)
    {
        var own = new FileInfo(Path.Combine(data, "bundles", pack.FileName));
        return own.LinkTarget != null
            || !own.Exists && File.Exists(Path.Combine(BuiltContent.ProgramFolder, pack.FileName));
    }

    public void Initialize() => device.Initialize();

    public ContentFile ReadBuiltIn(string name) => device.ReadBuiltIn(name);

    public long GetDownloadSize(IReadOnlyCollection<ContentPack> packs) => device.GetDownloadSize(packs);

    public ContentTransfer Download(IReadOnlyCollection<ContentPack> packs, Action<Exception> done) =>
        device.Download(packs, done);

    public void CancelDownloads() => device.CancelDownloads();

    public IReadOnlyList<string> GetCatalogUpdates() => device.GetCatalogUpdates();

    public void UpdateCatalogs(IReadOnlyCollection<string> names) => device.UpdateCatalogs(names);

    public void SetDownloadFolder(string folder) => device.SetDownloadFolder(folder);

    public bool CleanCache(bool all) => device.CleanCache(all);
}
