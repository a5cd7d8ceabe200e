namespace Korvo.Engine;

/// <summary>
/// Loads and downloads content: assets by address, packs by label. Operations start at once, and complete on the main
/// thread in a later frame.
/// </summary>
public static class ContentSystem
{
    static readonly Dictionary<(string, Type), ContentAsset> Assets = [];
    static IContentLoader[] _loaders = [new TextAsset.Loader(), new WorldLoader()];
    static IContentProvider _provider = new FolderProvider();
    static bool _isInitialized;
    static ContentHandle _initializing;

    /// <summary>Raised for each failed operation, after its own <see cref="ContentHandle.Completed"/>.</summary>
    public static event Action<ContentHandle, Exception> ExceptionHandler;

    /// <summary>Converts the id of a pack into its download address.</summary>
    public static Func<string, string> InternalIdTransform { get; set; }

    /// <summary>
    /// Finds and reads the content. Setting another provider unloads everything. This must not be done during
    /// <see cref="Initialize"/>.
    /// </summary>
    public static IContentProvider Provider
    {
        get => _provider;
        set
        {
            Reset();
            _provider = value;
            _initializing = null;
            _isInitialized = false;
        }
    }

    public static ContentCatalog Catalog => _provider.Catalog;

    /// <summary>Adds a loader for a kind of asset. It is preferred to earlier loaders for the same type.</summary>
    public static void AddLoader(IContentLoader loader)
    {
        if (!_loaders.Any(l => l.GetType() == loader.GetType()))
            _loaders = [loader, .. _loaders];
    }

    // ---- catalogue ----

    public static ContentHandle Initialize()
    {
        if (_initializing.IsValid())
            return _initializing;
        if (_isInitialized)
            return StartOperation("Initialize", () => { }); // Nothing to do, but the caller needs a handle.
        _initializing = StartOperation("Initialize", _provider.Initialize);
        _initializing.Completed += h =>
        {
            _isInitialized = h.Status == ContentStatus.Succeeded;
            _initializing = null;
        };
        return _initializing;
    }

    /// <summary>Returns the names of the catalogues that have a newer version.</summary>
    public static ContentHandle<IReadOnlyList<string>> CheckForCatalogUpdates() =>
        StartOperation("CheckForCatalogUpdates", _provider.GetCatalogUpdates);

    public static ContentHandle UpdateCatalogs(IReadOnlyCollection<string> names = null) =>
        StartOperation("UpdateCatalogs", () => _provider.UpdateCatalogs(names ?? _provider.GetCatalogUpdates()));

    /// <summary>Deletes cached packs that are not in the catalogue, or all. Returns whether any existed.</summary>
    public static ContentHandle<bool> CleanCache(bool all = false) =>
        StartOperation("CleanCache", () => _provider.CleanCache(all));

    /// <summary>Stores a downloaded pack without compression, so that its files load faster.</summary>
    public static ContentHandle CopyUncompressed(string source, string target) =>
        StartOperation("CopyUncompressed " + Path.GetFileName(source), () => PackFile.CopyUncompressed(source, target));

    // ---- downloads ----

    /// <summary>Returns how many bytes of these addresses and labels are missing. The result is set at once.</summary>
    public static ContentHandle<long> GetDownloadSize(params IReadOnlyCollection<string> keys)
    {
        var handle = new ContentHandle<long>("GetDownloadSize " + string.Join(", ", keys))
        {
            Result = _provider.GetDownloadSize(Catalog.GetPacks(keys)),
        };
        Clock.NextFrame(() => handle.Complete(error: null));
        return handle;
    }

    /// <summary>Downloads the packs for these addresses and labels. The handle releases itself on completion.</summary>
    public static ContentHandle Download(params IReadOnlyCollection<string> keys)
    {
        var handle = new ContentHandle("Download " + string.Join(", ", keys));
        var packs = Catalog.GetPacks(keys);
        if (_provider.GetDownloadSize(packs) == 0)
            Clock.NextFrame(() => End(error: null));
        else
        {
            var transfer = _provider.Download(packs, End);
            handle.Transfer = () => transfer;
        }
        return handle;

        void End(Exception error)
        {
            handle.Complete(error);
            handle.Release();
        }
    }

    /// <summary>Stops all downloads; their operations fail.</summary>
    public static void CancelDownloads() => _provider.CancelDownloads();

    public static IEnumerable<ContentLocation> GetLocations(string label) => Catalog.GetLocations(label);

    // ---- assets ----

    /// <summary>
    /// Loads an asset, after downloading its packs if necessary. All callers with the same address share the asset.
    /// </summary>
    public static ContentHandle<T> Load<T>(string address)
        where T : class
    {
        var asset = GetOrLoadAsset(address, typeof(T));
        var handle = new ContentHandle<T>($"Load {typeof(T).Name} \"{address}\"", asset.Release)
        {
            Transfer = () => asset.Transfer,
        };
        asset.Acquire(
            (value, error) =>
            {
                if (!handle.IsValid())
                    return;
                handle.Result = (T)value;
                handle.Complete(error);
            }
        );
        return handle;
    }

    /// <summary>Creates an instance of the template at an address. Releasing the handle destroys it.</summary>
    public static ContentHandle<SceneObject> Instantiate(string address, InstantiationParameters parameters)
    {
        var asset = GetOrLoadAsset(address, typeof(Template));
        ContentHandle<SceneObject> handle = null;
        handle = new(
            $"Instantiate \"{address}\"",
            () =>
            {
                handle.Result.OrNull()?.Destroy();
                asset.Release();
            }
        )
        {
            Transfer = () => asset.Transfer,
        };

        asset.Acquire(
            (template, error) =>
            {
                if (!handle.IsValid())
                    return;
                if (parameters.Parent is { IsAlive: false })
                {
                    // Not reported as an error, because a window may be closed while its content is loading.
                    handle.Complete(
                        new OperationCanceledException("The parent object was destroyed."),
                        reportFailure: false
                    );
                    handle.Release();
                    return;
                }

                try
                {
                    handle.Result = ((Template)template)?.Instantiate(parameters);
                }
                catch (Exception e)
                {
                    error = e;
                }
                handle.Complete(error);
            }
        );
        return handle;
    }

    /// <summary>
    /// Loads the scene at an address. The operation completes when the scene is built or, without automatic activation,
    /// when it can be activated. Releasing the handle unloads the scene.
    /// </summary>
    public static ContentHandle<SceneLoad> LoadScene(
        string address,
        SceneLoadMode mode = SceneLoadMode.Single,
        bool activateOnLoad = true
    )
    {
        var content = new ContentScene(GetOrLoadAsset(address, typeof(Template)));
        var load = Scenes.Load(address, content, mode == SceneLoadMode.Additive, activateOnLoad);
        var handle = new ContentHandle<SceneLoad>($"Load scene \"{address}\"", () => Scenes.Unload(load))
        {
            Result = load,
            Transfer = content.GetTransfer,
        };
        // Both events are raised in a later frame, even if the asset is already loaded.
        if (activateOnLoad)
            load.Completed += _ => handle.Complete(content.Exception);
        else
            content.LoadingEnded += () => handle.Complete(content.Exception);
        return handle;
    }

    /// <summary>Synchronously loads a file that came with the program. Returns null if there is none.</summary>
    public static T LoadBuiltIn<T>(string name)
        where T : class
    {
        var file = _provider.ReadBuiltIn(name);
        return file == null ? null : (T)GetLoader(typeof(T), file.Extension).Load(file, typeof(T));
    }

    static IContentLoader GetLoader(Type type, string extension) =>
        Array.Find(_loaders, l => l.CanLoad(type) && l.CanRead(extension))
        ?? throw new ContentException($"There is no loader that reads a {type.Name} from a {extension} file.");

    static ContentAsset GetOrLoadAsset(string address, Type type)
    {
        if (Assets.TryGetValue((address, type), out var asset))
            return asset;
        asset = new(address, type, RemoveFromCache);
        Assets[(address, type)] = asset;

        if (_isInitialized)
            StartLoading(asset);
        else
            Initialize().Completed += h =>
            {
                if (h.Exception == null)
                    StartLoading(asset);
                else
                    asset.CompleteLoading(loader: null, value: null, h.Exception);
            };
        return asset;

        void RemoveFromCache(ContentAsset removed)
        {
            // After a reset, another asset may have this key.
            if (Assets.GetValueOrDefault((address, type)) == removed)
                Assets.Remove((address, type));
        }
    }

    static void StartLoading(ContentAsset asset)
    {
        var provider = _provider;
        var location = Catalog.FindLocation(asset.Address);
        bool isPackMissing = location != null && provider.GetDownloadSize([location.Pack]) != 0;
        if (!isPackMissing)
        {
            ReadAndLoad();
            return;
        }

        // This also downloads the packs with the images and sounds for the asset. If the asset's own pack is there,
        // they are only downloaded when an image or a sound is loaded.
        asset.Transfer = provider.Download(
            Catalog.GetPacks([asset.Address]),
            error =>
            {
                if (error == null)
                    ReadAndLoad();
                else
                    asset.CompleteLoading(loader: null, value: null, error);
            }
        );

        void ReadAndLoad()
        {
            IContentLoader loader = null;
            AsyncServices.Content.Enqueue(
                () =>
                {
                    if (location == null)
                        throw new UnknownAddressException(asset.Address); // Like any failure, reported in a later frame.
                    loader = GetLoader(asset.Type, location.Extension);
                    return loader.Load(
                        new ContentFile(location.Address, location.Extension, provider.ReadFile(location)),
                        asset.Type
                    );
                },
                (value, error) => asset.CompleteLoading(loader, value, error)
            );
        }
    }

    // ---- helpers ----

    static ContentHandle StartOperation(string name, Action work) =>
        StartOperation(
            name,
            () =>
            {
                work();
                return true;
            }
        );

    static ContentHandle<T> StartOperation<T>(string name, Func<T> work)
    {
        var handle = new ContentHandle<T>(name);
        AsyncServices.Content.Enqueue(
            work,
            (result, error) =>
            {
                handle.Result = result;
                handle.Complete(error);
            }
        );
        return handle;
    }

    internal static void ReportFailure(ContentHandle handle, Exception error) =>
        Faults.InvokeHandlers(ExceptionHandler, handle, error);

    /// <summary>Unloads all assets and cancels those that are loading. The provider and the loaders stay.</summary>
    internal static void Reset()
    {
        foreach (var asset in Assets.Values)
            asset.ForceUnload();
        Assets.Clear();
    }

    /// <summary>Unloads everything, and resets the provider, the loaders and the event handlers. For tests.</summary>
    internal static void ResetToDefaults()
    {
        Provider = new FolderProvider(); // Also unloads everything.
        InternalIdTransform = null;
        ExceptionHandler = null;
        _loaders = [new TextAsset.Loader(), new WorldLoader()];
    }
}
