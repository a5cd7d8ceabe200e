namespace Korvo.Engine;

/// <summary>
/// The way to all content: assets by address, packs by label. Operations start at once
/// and end on the main thread in a later frame.
/// </summary>
public static class ContentSystem
{
    static readonly Dictionary<(string, Type), ContentAsset> Assets = [];
    static IContentLoader[] _loaders = [new TextAsset.Loader()];
    static IContentProvider _provider = new FolderProvider();
    static bool _isInitialized;
    static ContentHandle _initializing;

    /// <summary>Hears every operation that failed, after the operation's own listeners.</summary>
    public static event Action<ContentHandle, Exception> ExceptionHandler;

    /// <summary>Turns the id of a pack into the address to download it from.</summary>
    public static Func<string, string> InternalIdTransform { get; set; }

    /// <summary>Where content comes from. A new one starts with nothing loaded.</summary>
    public static IContentProvider Provider
    {
        get => _provider;
        set
        {
            Reset();
            _provider = value;
            _isInitialized = false;
        }
    }

    public static ContentCatalog Catalog => _provider.Catalog;

    /// <summary>Registers a kind of asset. The newest loader that can load a type does.</summary>
    public static void AddLoader(IContentLoader loader) => _loaders = [loader, .. _loaders.Where(l => l.GetType() != loader.GetType())];

    // ---- catalogue ----

    public static ContentHandle Initialize()
    {
        if (_initializing.IsValid()) return _initializing;
        if (_isInitialized) return Run("Initialize", () => { });
        _initializing = Run("Initialize", _provider.Initialize);
        _initializing.Completed += h =>
        {
            _isInitialized = h.Status == ContentStatus.Succeeded;
            _initializing = null;
        };
        return _initializing;
    }

    /// <summary>Which catalogues have a newer version.</summary>
    public static ContentHandle<IReadOnlyList<string>> CheckForCatalogUpdates() => Run("CheckForCatalogUpdates", _provider.FindCatalogUpdates);

    public static ContentHandle UpdateCatalogs(IReadOnlyCollection<string> names = null) =>
        Run("UpdateCatalogs", () => _provider.UpdateCatalogs(names ?? _provider.FindCatalogUpdates()));

    /// <summary>Removes cached packs that no catalogue names, or all cached packs; tells whether there were any.</summary>
    public static ContentHandle<bool> CleanCache(bool all = false) => Run("CleanCache", () => _provider.CleanCache(all));

    /// <summary>Writes a downloaded pack anew in the form that loads fastest.</summary>
    public static ContentHandle Recompress(string source, string target) => Run("Recompress " + Path.GetFileName(source), () => PackFile.Recompress(source, target));

    // ---- downloads ----

    /// <summary>The bytes that addresses and labels still have to download, 0 if none. The result is there at once.</summary>
    public static ContentHandle<long> GetDownloadSize(params IReadOnlyCollection<string> keys)
    {
        var handle = new ContentHandle<long>("GetDownloadSize " + string.Join(", ", keys)) { Result = _provider.MissingBytes(Catalog.PacksFor(keys)) };
        Later(() => handle.Complete(null));
        return handle;
    }

    /// <summary>Brings the packs behind addresses and labels to this device. Gives itself back when it has ended.</summary>
    public static ContentHandle Download(params IReadOnlyCollection<string> keys)
    {
        var handle = new ContentHandle("Download " + string.Join(", ", keys));
        var packs = Catalog.PacksFor(keys);
        if (_provider.MissingBytes(packs) == 0) Later(() => End(null));
        else handle.Transfer = _provider.Fetch(packs, End);
        return handle;

        void End(Exception error)
        {
            handle.Complete(error);
            handle.Release();
        }
    }

    public static IEnumerable<ContentLocation> Locate(string label) => Catalog.Locate(label);

    // ---- assets ----

    /// <summary>Loads an asset and, if need be, downloads its pack first. Whoever asks for the same one shares it.</summary>
    public static ContentHandle<T> Load<T>(string address) where T : class
    {
        var asset = AssetAt(address, typeof(T));
        var handle = new ContentHandle<T>($"Load {typeof(T).Name} \"{address}\"", _ => asset.LetGo()) { Transfer = asset.Transfer };
        asset.Hold((value, error) =>
        {
            if (!handle.IsValid()) return;
            handle.Result = (T)value;
            handle.Complete(error);
        });
        return handle;
    }

    /// <summary>Loads, within this call, a file that came with the program; null if there is none.</summary>
    public static T LoadBuiltIn<T>(string name) where T : class
    {
        var file = _provider.ReadBuiltIn(name);
        return file == null ? null : (T)LoaderOf(typeof(T)).Load(file, typeof(T));
    }

    static IContentLoader LoaderOf(Type type) => Array.Find(_loaders, l => l.CanLoad(type)) ?? throw new ContentException($"Nothing here can load a {type.Name}.");

    static ContentAsset AssetAt(string address, Type type)
    {
        if (Assets.TryGetValue((address, type), out var asset)) return asset;
        Assets[(address, type)] = asset = new ContentAsset(address, type, a =>
        {
            if (Assets.GetValueOrDefault((address, type)) == a) Assets.Remove((address, type));
        });
        if (_isInitialized) Start(asset);
        else Initialize().Completed += h =>
        {
            if (h.Exception == null) Start(asset);
            else asset.Loaded(null, null, h.Exception);
        };
        return asset;
    }

    static void Start(ContentAsset asset)
    {
        var provider = _provider;
        var location = Catalog.Find(asset.Address);
        IContentLoader loader = null;
        if (location == null || provider.MissingBytes([location.Pack]) == 0) Read();
        else asset.Transfer = provider.Fetch([location.Pack], error =>
        {
            if (error == null) Read();
            else asset.Loaded(null, null, error);
        });

        void Read() => Lanes.Content.Run(() =>
        {
            if (location == null) throw new ContentException($"There is no content at the address \"{asset.Address}\".");
            loader = LoaderOf(asset.Type);
            return loader.Load(new ContentFile(location.PrimaryKey, location.Extension, provider.Read(location)), asset.Type);
        }, (value, error) => asset.Loaded(loader, value, error));
    }

    // ---- inside ----

    static ContentHandle Run(string name, Action work) => Run(name, () => { work(); return true; });

    static ContentHandle<T> Run<T>(string name, Func<T> work)
    {
        var handle = new ContentHandle<T>(name);
        Lanes.Content.Run(work, (result, error) =>
        {
            handle.Result = result;
            handle.Complete(error);
        });
        return handle;
    }

    internal static void Later(Action action) => Clock.Next(action);

    internal static void ReportFailure(ContentHandle handle, Exception error) => ExceptionHandler?.Invoke(handle, error);

    /// <summary>Forgets everything that is loaded or on its way. The provider and its packs stay.</summary>
    internal static void Reset()
    {
        Assets.Clear();
        _initializing = null;
    }
}
