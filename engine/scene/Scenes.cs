namespace Korvo.Engine;

/// <summary>The loaded scenes. Objects that are created by code are added to the active one.</summary>
public static class Scenes
{
    static readonly List<Scene> Loaded = [];
    static readonly List<SceneLoad> Loads = [];

    /// <summary>The scene for objects that survive a change of scenes.</summary>
    public static Scene Persistent { get; private set; }
    public static Scene Active { get; private set; }

    /// <summary>Opens the scenes that are loaded by name.</summary>
    public static ISceneSource Source { get; set; }

    /// <summary>Raised with the previous and the new active scene.</summary>
    public static event Action<Scene, Scene> ActiveChanged;

    static Container _sceneContainer;
    static Scene _building;
    internal static Scene SceneForNewObjects => _building ?? Active;

    public static IEnumerable<Scene> All => Loaded;

    public static Scene Find(string name) => Loaded.Find(s => s.Name == name);

    static Scenes() => Reset();

    /// <summary>
    /// Starts to load a scene, which appears in a later frame. If <paramref name="showWhenLoaded"/> is false, it waits
    /// for <see cref="SceneLoad.Show"/>. Unless it is additive, it replaces all other scenes but
    /// <see cref="Persistent"/>, and their container is disposed.
    /// </summary>
    public static SceneLoad Load(string name, bool additive = false, bool showWhenLoaded = true) =>
        Load(name, Source?.OpenScene(name), additive, showWhenLoaded);

    internal static SceneLoad Load(string name, ISceneContent content, bool additive, bool showWhenLoaded)
    {
        var load = new SceneLoad(name, additive, showWhenLoaded, content);
        Loads.Add(load);
        return load;
    }

    /// <summary>
    /// Called at the start of each frame, so a scene never appears in the frame in which its loading started.
    /// </summary>
    internal static void ShowLoadedScenes()
    {
        // Callbacks can start to load other scenes, which are not ready yet.
        for (int i = 0; i < Loads.Count; i++)
        {
            var load = Loads[i];
            if (!load.IsReady)
                continue;

            Loads.RemoveAt(i--);
            if (load.Error == null)
                BuildScene(load);
            Faults.RunSafely(load.Complete, $"A callback of the loaded scene \"{load.Name}\" failed");
        }
    }

    static void BuildScene(SceneLoad load)
    {
        if (!load.IsAdditive)
            UnloadReplaceableScenes();

        var scene = AddEmptyScene(load.Name);
        load.Scene = scene;
        if (Game.GlobalContainer != null)
        {
            _sceneContainer ??= new Container(Game.GlobalContainer);
            scene.Container = _sceneContainer;
        }

        Lifecycle.BeginBatch();
        _building = scene;
        try
        {
            load.Content.Build(scene);
        }
        catch (Exception e)
        {
            // What exists so far still appears, as the old scenes are already gone.
            Faults.Report(e, $"The scene \"{load.Name}\" could not be built");
        }
        finally
        {
            _building = null;
        }

        // Activates the scene before its components are created: objects that they add belong to the active scene.
        bool isOnlyScene = Active == Persistent;
        if (!load.IsAdditive || isOnlyScene)
            SetActive(scene);
        Lifecycle.EndBatch();
        scene.IsLoaded = true;
    }

    static void UnloadReplaceableScenes()
    {
        foreach (var scene in Loaded.ToArray())
            if (scene != Persistent)
                DestroyScene(scene);
        _sceneContainer?.Dispose();
        _sceneContainer = null;
    }

    /// <summary>Creates an empty scene immediately, for tests and for scenes that are built by code.</summary>
    public static Scene Create(string name)
    {
        var scene = AddEmptyScene(name);
        scene.IsLoaded = true;
        // The persistent scene is only active while there is no other.
        if (Active == Persistent)
            SetActive(scene);
        return scene;
    }

    static Scene AddEmptyScene(string name)
    {
        var scene = new Scene(name);
        Loaded.Add(scene);
        return scene;
    }

    public static void SetActive(Scene scene)
    {
        if (Active == scene)
            return;
        var previousScene = Active;
        Active = scene;
        Faults.InvokeHandlers(ActiveChanged, previousScene, scene, "A handler of ActiveChanged failed");
    }

    public static void Unload(Scene scene)
    {
        if (scene == Persistent || !Loaded.Contains(scene))
            return;
        DestroyScene(scene);
    }

    /// <summary>Unloads a scene, or cancels its loading.</summary>
    public static void Unload(SceneLoad load)
    {
        if (load.Scene != null)
            Unload(load.Scene);
        else if (Loads.Remove(load))
            load.Content?.Dispose();
    }

    static void DestroyScene(Scene scene)
    {
        scene.IsLoaded = false;
        while (scene.Roots.Count > 0)
            scene.Roots[^1].Destroy();
        scene.Container = null; // References to the scene must not keep its services alive.
        Loaded.Remove(scene);
        if (Active == scene)
            SetActive(Loaded.Find(s => s != Persistent) ?? Persistent);
    }

    /// <summary>Moves an object that has no parent to another scene.</summary>
    public static void MoveObject(SceneObject o, Scene target)
    {
        if (o.Transform.Parent != null)
            throw new InvalidOperationException($"\"{o.Name}\" is not a root object.");
        o.Scene?.RemoveRoot(o);
        target.AddRoot(o);
    }

    internal static SceneObject FindActiveObject(Predicate<SceneObject> match)
    {
        foreach (var scene in Loaded)
        foreach (var root in scene.Roots)
            if (FindActiveObject(root, match) is { } found)
                return found;
        return null;
    }

    static SceneObject FindActiveObject(SceneObject o, Predicate<SceneObject> match)
    {
        if (!o.ActiveInHierarchy)
            return null;
        if (match(o))
            return o;
        foreach (var child in o.Transform.Children)
            if (FindActiveObject(child.Object, match) is { } found)
                return found;
        return null;
    }

    internal static void Reset()
    {
        foreach (var scene in Loaded.ToArray())
            DestroyScene(scene);
        Loaded.Clear(); // A hook of a destroyed object may have created another scene.
        _sceneContainer = null; // Disposed together with the global container.
        foreach (var load in Loads)
            load.Content?.Dispose();
        Loads.Clear();
        ActiveChanged = null;
        Source = null;
        Persistent = AddEmptyScene("Persistent");
        Persistent.IsLoaded = true;
        Active = Persistent;
    }
}
