namespace Korvo.Engine;

/// <summary>
/// Reads content from packs. Some come with the program; the others are downloaded into the player's data folder when
/// needed. A pack gets its final name there only after a check of its hash, so a file with that name is complete.
/// </summary>
public sealed class PackProvider : IContentProvider
{
    /// <summary>The folder in the player's data folder for the current catalogue, if it was downloaded.</summary>
    public const string CatalogFolder = "content_catalog";

    /// <summary>Holds the hash of the program's own catalogue, to detect updates of the program.</summary>
    const string BasisFile = "program.hash";

    readonly string _shipped;
    readonly string _kept;
    readonly string _catalogName;
    readonly string _newCatalogs;
    readonly string _catalogs;
    readonly Dictionary<ContentPack, PackFile> _open = [];
    readonly Dictionary<string, PackDownload> _downloads = [];

    /// <summary>
    /// The folders with downloaded packs. New downloads go to the last one. The array is replaced instead of changed,
    /// because the content work queue reads it on another thread.
    /// </summary>
    string[] _received;

    /// <param name="shipped">The folder with the content that came with the program. It is only read.</param>
    /// <param name="data">
    /// The player's data folder. Files are deleted only in its subfolders and in those of
    /// <see cref="SetDownloadFolder"/>.
    /// </param>
    /// <param name="catalogName">The file name of the catalogue without extension.</param>
    /// <param name="newCatalogs">
    /// The subfolder of the data folder into which the game downloads a newer catalogue.
    /// </param>
    public PackProvider(
        string shipped,
        string data,
        string catalogName = "catalog",
        string newCatalogs = "downloaded_catalog"
    )
    {
        data = Path.GetFullPath(data);
        _shipped = shipped;
        _kept = Path.Combine(data, "bundles");
        _received = [Path.Combine(data, "bundles_temp")];
        _catalogName = catalogName;
        _newCatalogs = Path.Combine(data, newCatalogs);
        _catalogs = Path.Combine(data, CatalogFolder);
    }

    public ContentCatalog Catalog { get; private set; } = ContentCatalog.Empty;

    // ---- catalogue ----

    public void Initialize()
    {
        // After a program update, the program's own catalogue is used again, because the stored one lacks the new
        // packs.
        string basis = Path.Combine(_catalogs, BasisFile);
        bool isCurrent = File.Exists(basis) && File.ReadAllText(basis) == ReadHash(_shipped);
        Catalog =
            (isCurrent ? ReadCatalog(_catalogs) : null)
            ?? ReadCatalog(_shipped)
            ?? throw new ContentException(
                $"The program's own content is missing or damaged ({_shipped}). Please install it again."
            );
    }

    /// <summary>Returns null if the catalogue is missing or damaged.</summary>
    ContentCatalog ReadCatalog(string folder)
    {
        string path = Path.Combine(folder, _catalogName + ".json");
        if (!File.Exists(path) || ReadHash(folder) is not { } hash)
            return null;
        byte[] file = File.ReadAllBytes(path);
        return ContentCatalog.HashOf(file) == hash ? ContentCatalog.Read(file) : null;
    }

    string ReadHash(string folder)
    {
        string path = Path.Combine(folder, _catalogName + ".hash");
        return File.Exists(path) ? File.ReadAllText(path).Trim() : null;
    }

    public IReadOnlyList<string> FindCatalogUpdates() =>
        ReadHash(_newCatalogs) is { } hash && hash != Catalog.Hash ? [_catalogName] : [];

    public void UpdateCatalogs(IReadOnlyCollection<string> names)
    {
        if (!names.Contains(_catalogName))
            return;
        var catalog = ReadCatalog(_newCatalogs);
        if (catalog == null)
        {
            // Without this hash file, the game downloads the catalogue again.
            File.Delete(Path.Combine(_newCatalogs, _catalogName + ".hash"));
            throw new ContentException("The new content catalogue is damaged. It will be downloaded again.");
        }
        Directory.CreateDirectory(_catalogs);
        File.WriteAllText(Path.Combine(_catalogs, BasisFile), ReadHash(_shipped));
        foreach (string ending in (string[])[".json", ".hash"])
            File.Copy(
                Path.Combine(_newCatalogs, _catalogName + ending),
                Path.Combine(_catalogs, _catalogName + ending),
                true
            );
        CloseAll();
        Catalog = catalog;
    }

    // ---- packs on this device ----

    string PathOf(ContentPack pack)
    {
        foreach (string folder in (string[])[_kept, _shipped, .. _received])
        {
            string path = Path.Combine(folder, pack.FileName);
            if (File.Exists(path))
                return path;
        }
        return null;
    }

    public long MissingBytes(IReadOnlyCollection<ContentPack> packs) =>
        packs.Where(p => PathOf(p) == null).Sum(p => PackDownload.Missing(p, _received[^1]));

    public byte[] Read(ContentLocation location)
    {
        string path =
            PathOf(location.Pack)
            ?? throw new ContentException($"The content pack {location.Pack.FileName} is not on this device.");
        try
        {
            byte[] bytes = Open(location.Pack, path).Read(location.FileName);
            if (ContentCatalog.HashOf(bytes).StartsWith(location.Hash, StringComparison.Ordinal))
                return bytes;
        }
        catch (Exception e)
            when (e is InvalidDataException or EndOfStreamException or OverflowException or OutOfMemoryException) { }
        throw Damaged(location.Pack, path);
    }

    public ContentFile ReadBuiltIn(string name) => ContentFile.Find(Path.Combine(_shipped, "builtin"), name);

    PackFile Open(ContentPack pack, string path)
    {
        if (_open.TryGetValue(pack, out var file) && file.Path == path)
            return file;
        file?.Dispose();
        _open.Remove(pack);
        return _open[pack] = new PackFile(path);
    }

    ContentException Damaged(ContentPack pack, string path)
    {
        if (_open.Remove(pack, out var file))
            file.Dispose();
        string folder = Path.GetDirectoryName(path);
        if (folder != _kept && !_received.Contains(folder))
            return new($"The program's own content is damaged ({pack.FileName}). Please install it again.");
        File.Delete(path);
        return new($"The content pack {pack.FileName} was damaged and has been removed. It will be downloaded again.");
    }

    void CloseAll()
    {
        foreach (var file in _open.Values)
            file.Dispose();
        _open.Clear();
    }

    public bool CleanCache(bool all)
    {
        CloseAll();
        var needed = all ? [] : Catalog.Packs.Select(p => p.FileName).ToHashSet();
        bool any = false;
        foreach (string folder in (string[])[_kept, .. _received])
        {
            if (!Directory.Exists(folder))
                continue;
            foreach (string path in Directory.GetFiles(folder))
            {
                string pack = path.EndsWith(PackDownload.Ending, StringComparison.Ordinal)
                    ? Path.GetFileNameWithoutExtension(path)
                    : Path.GetFileName(path);
                if (!pack.EndsWith(".bundle", StringComparison.Ordinal) || needed.Contains(pack))
                    continue;
                File.Delete(path);
                any = true;
            }
        }
        return any;
    }

    // ---- downloads ----

    public ContentTransfer Fetch(IReadOnlyCollection<ContentPack> packs, Action<Exception> done)
    {
        var downloads = packs.Where(p => PathOf(p) == null).Select(Download).ToArray();
        int left = downloads.Length;
        Exception first = null;
        foreach (var download in downloads)
            download.Ended += error =>
            {
                first ??= error;
                left--;
                if (left == 0)
                    done(first);
            };
        return new Sum(downloads);
    }

    public void DownloadTo(string folder)
    {
        folder = Path.GetFullPath(folder);
        if (!_received.Contains(folder))
            _received = [.. _received, folder];
    }

    public void CancelDownloads()
    {
        foreach (var download in _downloads.Values)
            download.Cancel();
    }

    /// <summary>Returns the download of a pack, which several operations can share, or starts it.</summary>
    PackDownload Download(ContentPack pack)
    {
        if (_downloads.TryGetValue(pack.FileName, out var download))
            return download;
        download = new PackDownload(pack, _received[^1]);
        _downloads[pack.FileName] = download;
        download.Ended += _ => _downloads.Remove(pack.FileName);
        download.Start();
        return download;
    }

    sealed class Sum(PackDownload[] downloads) : ContentTransfer
    {
        public override long TotalBytes => downloads.Sum(d => d.TotalBytes);
        public override long DownloadedBytes => downloads.Sum(d => d.DownloadedBytes);
    }
}
