namespace Korvo.Core.Content;

using Korvo.Engine;
using Korvo.Logging;

/// <inheritdoc cref="IResourceManager"/>
/// <remarks>There is one instance per process. A restart of the game only releases its content.</remarks>
public sealed class ResourceManager : IResourceManager
{
    const int LoadsBetweenCleanups = 100;

    static IResourceManager _resourceManager;

    readonly ResourcesInfo _resInfo = new();
    readonly List<ResourceTask> _allResourceTasks = [];

    /// <summary>The loaded addresses in order, for <see cref="SaveLoadedKeys"/>. The numbers mean nothing.</summary>
    readonly OrderedDictionary<string, int> _loadedKeys = [];
    readonly HashSet<string> _reportedAddresses = [];
    int _loadsSinceCleaning;

    public ResourceManager(IResourceManagerDownloader downloader)
    {
        Downloader = downloader;
        ContentSystem.AddLoader(new ConfigurationLoader());
        ContentSystem.ExceptionHandler += LogFailure;
    }

    // Logs each unknown address only once, because a missing icon is requested again and again.
    void LogFailure(ContentHandle handle, Exception error)
    {
        if (error is not UnknownAddressException || _reportedAddresses.Add(handle.DebugName))
            VantorLog.LogError(
                LogCategory.RESOURCE_SYSTEM,
                $"Resource manager error: {handle.DebugName}, {error.Message}"
            );
    }

    public static IResourceManager Instance =>
        _resourceManager ??= new ResourceManager(new ResourceManagerDownloader());

    /// <summary>
    /// For tests and tools that run several clients one after the other. <see cref="ContentSystem"/> must be reset too,
    /// because the old instance still handles its errors.
    /// </summary>
    internal static void Reset() => _resourceManager = null;

    public IResourceManagerDownloader Downloader { get; }

    /// <summary>The priority of an address, from its labels in the catalogue.</summary>
    [Unused]
    public ResourcePriority GetResourcePriority(string address) => _resInfo.GetResourcePriority(address);

    // ---- loading ----

    public ResourceTask<T> Load<T>(ContentReference reference)
        where T : class => Load<T>(reference.AssetId);

    public ResourceTask<T> Load<T>(string address)
        where T : class => Start(CreateTrackedTask<T>(address), ContentSystem.Load<T>(address));

    public ResourceTask<SceneObject> Instantiate(ContentReference reference, InstantiationParameters parameters) =>
        Instantiate(reference.AssetId, parameters);

    public ResourceTask<SceneObject> Instantiate(string address, InstantiationParameters parameters)
    {
        var task = CreateTrackedTask<SceneObject>(address);
        task.InstantiationParameters = parameters;
        return Start(task, ContentSystem.Instantiate(address, parameters));
    }

    public ResourceTask<SceneLoad> LoadScene(ContentReference reference, SceneLoadMode mode, bool activateOnLoad) =>
        LoadScene(reference.AssetId, mode, activateOnLoad);

    public ResourceTask<SceneLoad> LoadScene(string address, SceneLoadMode mode, bool activateOnLoad)
    {
        ReleaseUnusedContent();
        var task = CreateTrackedTask<SceneLoad>(address);
        task.LoadMode = mode;
        task.ActivateOnLoad = activateOnLoad;
        return Start(task, ContentSystem.LoadScene(address, mode, activateOnLoad));
    }

    /// <inheritdoc/>
    public void ReleaseUnusedContent()
    {
        _loadsSinceCleaning = 0;
        foreach (var task in _allResourceTasks.ToArray())
            if (IsDestroyed(task))
                task.Release();
        _allResourceTasks.RemoveAll(old => old.IsReleased);
    }

    static bool IsDestroyed(ResourceTask task) =>
        task switch
        {
            ResourceTask<SceneObject> t => t.Handle is { Status: ContentStatus.Succeeded, Result.IsAlive: false },
            ResourceTask<SceneLoad> t => t.Handle is { Result: { IsDone: true, Scene.IsLoaded: false } },
            _ => false,
        };

    ResourceTask<T> CreateTrackedTask<T>(string address)
    {
        _loadedKeys.TryAdd(address, 0);
        var task = CreateNewTask<T>(address, labels: null);

        // Without this, content would pile up while the player stays in the town for hours.
        _loadsSinceCleaning++;
        if (_loadsSinceCleaning == LoadsBetweenCleanups)
            ReleaseUnusedContent();

        // Removes released tasks before the list must grow, because they keep references to assets and handlers.
        if (_allResourceTasks.Count == _allResourceTasks.Capacity)
            _allResourceTasks.RemoveAll(old => old.IsReleased);
        _allResourceTasks.Add(task);
        return task;
    }

    static ResourceTask<T> Start<T>(ResourceTask<T> task, ContentHandle<T> handle)
    {
        task.Handle = handle;
        handle.Completed += task.Loaded;
        return task;
    }

    /// <param name="labels">Null if the task only needs the content with this name.</param>
    static ResourceTask<T> CreateNewTask<T>(string name, IReadOnlyList<string> labels)
    {
        var task = new ResourceTask<T> { Name = name, DownloadResources = labels };
        // The result is available at once. Only the event is raised in a later frame.
        task.SizeOperation = ContentSystem.GetDownloadSize(task.Keys);
        task.Size = task.SizeOperation.Result;
        task.IsDownloaded = task.Size == 0;
        return task;
    }

    public void UnloadAll()
    {
        foreach (var task in _allResourceTasks.ToArray())
            task.Release();
        _allResourceTasks.Clear();
        _reportedAddresses.Clear();
    }

    // ---- downloads ----

    public ResourceTask Download(string name) => Download(CreateNewTask<object>(name, labels: null));

    public ResourceTask Download(IReadOnlyList<string> names) =>
        ReportIfEmpty(names) ? null : Download(CreateNewTask<object>(names[0], names));

    ResourceTask Download(ResourceTask task)
    {
        if (task.IsDownloaded)
        {
            task.Release();
        }
        else
        {
            Downloader.Download(task);
            task.OnDownloadedComplete += done => done.Release();
        }
        return task;
    }

    public ResourceTask GetSize(string name) => CreateNewTask<object>(name, labels: null);

    public ResourceTask GetSize(IReadOnlyList<string> names) =>
        ReportIfEmpty(names) ? null : CreateNewTask<object>(names[0], names);

    static bool ReportIfEmpty(IReadOnlyList<string> names)
    {
        if (names is { Count: > 0 })
            return false;
        VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, "There is empty download list!");
        return true;
    }

    [Unused]
    public void SaveLoadedKeys(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path)));
        File.WriteAllLines(path, _loadedKeys.Keys);
    }
}
