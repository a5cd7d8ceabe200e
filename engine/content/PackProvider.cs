namespace Korvo.Engine;

/// <summary>
/// Reads content from packs. Some come with the program; the others are downloaded into the player's data folder when
/// needed. A pack gets its final name there only after a check of its hash, so a file with that name is complete.
/// </summary>
public sealed class PackProvider : IContentProvider
{
    /// <summary>The folder in the player's data folder for the current catalogue, if it was downloaded.</summary>
    public const string CatalogFolder = "content_catalog";

    readonly CatalogFiles _catalogFiles;
    readonly string _programFolder;

    /// <summary>
    /// The folders with the packs that came with the program and, if it is on this device, its server.
    /// </summary>
    readonly string[] _readOnlyFolders;

    /// <summary>The game moves downloaded packs into this folder, and removes their compression.</summary>
    readonly string _uncompressedFolder;

    /// <summary>
    /// Locked while it is used. Nearly all files are read on the content work queue, but the first message box can
    /// read widgets on the main thread.
    /// </summary>
    readonly Dictionary<ContentPack, PackFile> _openPacks = [];
    readonly Dictionary<string, PackDownload> _downloads = [];

    /// <summary>
    /// The folders with downloaded packs. New downloads go to the last one. The array is replaced instead of changed,
    /// because the content work queue reads it on another thread.
    /// </summary>
    string[] _downloadFolders;

    /// <param name="programFolder">The folder with the content that came with the program. It is only read.</param>
    /// <param name="dataFolder">
    /// The player's data folder. Files are deleted only in its subfolders and in those of
    /// <see cref="SetDownloadFolder"/>.
    /// </param>
    /// <param name="catalogName">The file name of the catalogue without extension.</param>
    /// <param name="newCatalogFolder">
    /// The subfolder of the data folder into which the game downloads a newer catalogue.
    /// </param>
    /// <param name="serverFolder">
    /// The folder with the packs of the game's own server. They are read there instead of being downloaded. Null for
    /// any other server.
    /// </param>
    public PackProvider(
        string programFolder,
        string dataFolder,
        string catalogName = "catalog",
        string newCatalogFolder = "downloaded_catalog",
        string serverFolder = null
    )
    {
        dataFolder = Path.GetFullPath(dataFolder);
        _programFolder = programFolder;
        _readOnlyFolders = serverFolder == null ? [programFolder] : [programFolder, serverFolder];
        _uncompressedFolder = Path.Combine(dataFolder, "bundles");
        _downloadFolders = [Path.Combine(dataFolder, "bundles_temp")];
        _catalogFiles = new(
            catalogName,
            programFolder,
            newFolder: Path.Combine(dataFolder, newCatalogFolder),
            currentFolder: Path.Combine(dataFolder, CatalogFolder)
        );
    }

    public ContentCatalog Catalog { get; private set; } = ContentCatalog.Empty;

    // ---- catalogue ----

    public void Initialize() => Catalog = _catalogFiles.ReadCurrent();

    public IReadOnlyList<string> GetCatalogUpdates() =>
        _catalogFiles.ReadNewHashOrNull() is { } hash && hash != Catalog.Hash ? [_catalogFiles.Name] : [];

    public void UpdateCatalogs(IReadOnlyCollection<string> names)
    {
        if (!names.Contains(_catalogFiles.Name))
            return;
        var catalog = _catalogFiles.ReplaceCurrent();
        ClosePacks();
        Catalog = catalog;
    }

    // ---- packs on this device ----

    /// <summary>
    /// Returns null if the pack must be downloaded. Its file name contains a hash, so a new version has another name.
    /// </summary>
    string FindPackPath(ContentPack pack)
    {
        string[] folders = [_uncompressedFolder, .. _readOnlyFolders, .. _downloadFolders];
        foreach (string folder in folders)
        {
            string path = Path.Combine(folder, pack.FileName);
            if (File.Exists(path))
                return path;
        }
        return null;
    }

    public long GetDownloadSize(IReadOnlyCollection<ContentPack> packs) =>
        packs.Where(p => FindPackPath(p) == null).Sum(p => PackDownload.GetMissingBytes(p, _downloadFolders[^1]));

    public byte[] ReadFile(ContentLocation location)
    {
        string path =
            FindPackPath(location.Pack)
            ?? throw new ContentException($"The content pack {location.Pack.FileName} is not on this device.");
        if (ReadFileOrNull(location, path) is { } bytes)
            return bytes;

        bool isDeleted = TryDeletePack(location.Pack, path);
        string name = location.Pack.FileName;
        throw new ContentException(
            isDeleted
                ? $"The content pack {name} was damaged and has been removed. It will be downloaded again."
                : $"The program's own content is damaged ({name}). Please install it again."
        );
    }

    /// <summary>Returns null if the file is damaged.</summary>
    byte[] ReadFileOrNull(ContentLocation location, string path)
    {
        try
        {
            byte[] bytes;
            lock (_openPacks)
                bytes = OpenPack(location.Pack, path).ReadFile(location.FileName);

            // The catalogue only has the first digits of the hash.
            bool isUndamaged = ContentCatalog.ComputeHash(bytes).StartsWith(location.Hash, StringComparison.Ordinal);
            return isUndamaged ? bytes : null;
        }
        catch (Exception e)
            when (e is InvalidDataException or EndOfStreamException or OverflowException or OutOfMemoryException)
        {
            // A damaged pack can contain any number as the size of a file, so even the memory can be exceeded.
            return null;
        }
    }

    public ContentFile ReadBuiltIn(string name) =>
        ContentFile.ReadOrNull(Path.Combine(_programFolder, "builtin"), name);

    PackFile OpenPack(ContentPack pack, string path)
    {
        if (_openPacks.TryGetValue(pack, out var file) && file.FilePath == path)
            return file;
        file?.Dispose();
        _openPacks.Remove(pack);

        file = new PackFile(path);
        _openPacks[pack] = file;
        return file;
    }

    /// <summary>Closes a pack, and deletes it if it was downloaded.</summary>
    bool TryDeletePack(ContentPack pack, string path)
    {
        lock (_openPacks)
        {
            if (_openPacks.Remove(pack, out var file))
                file.Dispose();
        }
        string folder = Path.GetDirectoryName(path);
        bool isDownloaded = folder == _uncompressedFolder || _downloadFolders.Contains(folder);
        if (isDownloaded)
            File.Delete(path);
        return isDownloaded;
    }

    void ClosePacks()
    {
        lock (_openPacks)
        {
            foreach (var file in _openPacks.Values)
                file.Dispose();
            _openPacks.Clear();
        }
    }

    public bool CleanCache(bool all)
    {
        ClosePacks();
        var needed = all ? [] : Catalog.Packs.Select(p => p.FileName).ToHashSet();
        bool hasDeleted = false;
        string[] folders = [_uncompressedFolder, .. _downloadFolders];
        foreach (string folder in folders.Where(Directory.Exists))
        foreach (string path in Directory.GetFiles(folder))
        {
            string pack = path.EndsWith(PackDownload.PartialExtension, StringComparison.Ordinal)
                ? Path.GetFileNameWithoutExtension(path)
                : Path.GetFileName(path);
            if (!pack.EndsWith(ContentPack.Extension, StringComparison.Ordinal) || needed.Contains(pack))
                continue;
            File.Delete(path);
            hasDeleted = true;
        }
        return hasDeleted;
    }

    // ---- downloads ----

    public ContentTransfer Download(IReadOnlyCollection<ContentPack> packs, Action<Exception> onCompleted)
    {
        var downloads = packs.Where(p => FindPackPath(p) == null).Select(GetOrStartDownload).ToArray();
        if (downloads.Length == 0)
            Clock.NextFrame(() => onCompleted(null)); // Another download has ended since the caller checked the size.

        int left = downloads.Length;
        Exception firstError = null;
        foreach (var download in downloads)
            download.Ended += error =>
            {
                firstError ??= error;
                left--;
                if (left == 0)
                    onCompleted(firstError);
            };
        return new CombinedTransfer(downloads);
    }

    public void SetDownloadFolder(string folder)
    {
        folder = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)); // Like the folders of the packs.
        // New downloads go to the last folder. The others are still read.
        _downloadFolders = [.. _downloadFolders.Where(f => f != folder), folder];
    }

    public void CancelDownloads()
    {
        foreach (var download in _downloads.Values)
            download.Cancel();
    }

    /// <summary>Returns the download of a pack, which several operations can share, or starts it.</summary>
    PackDownload GetOrStartDownload(ContentPack pack)
    {
        if (_downloads.TryGetValue(pack.FileName, out var download))
            return download;
        download = new PackDownload(pack, _downloadFolders[^1]);
        _downloads[pack.FileName] = download;
        download.Ended += _ => _downloads.Remove(pack.FileName);
        download.Start(); // Never ends the download at once, so the caller can still add a handler.
        return download;
    }

    sealed class CombinedTransfer(PackDownload[] downloads) : ContentTransfer
    {
        public override long TotalBytes => downloads.Sum(d => d.TotalBytes);
        public override long DownloadedBytes => downloads.Sum(d => d.DownloadedBytes);
    }
}
