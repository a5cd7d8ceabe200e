namespace Korvo.SceneManagment;

using Korvo.Engine;
using Korvo.Logging;

public sealed class SceneManager(ISceneLoader[] sceneLoaders) : IDisposable
{
    const string BATTLE_SCENE_NAME = "Scene_Battle";
    const string REPLAY_SCENE_NAME = "Scene_Replay";

    readonly List<ISceneLoader> _sceneLoaders = [.. sceneLoaders];

    /// <summary>The scenes that are loading or loaded, for <see cref="ActivateAllWaitingScenes"/>.</summary>
    readonly List<ISceneLoadInfo> _waitingForActivate = [];

    [Unused]
    public string CurrentActiveScene => Scenes.Active.Name;

    /// <summary>
    /// Whether a battle or a replay is loaded instead of the city. A screen that leads home must then load the city;
    /// otherwise, it only has to close.
    /// </summary>
    public bool IsUIGraphInBattleMode => FindLoaded(REPLAY_SCENE_NAME) != null || FindLoaded(BATTLE_SCENE_NAME) != null;

    /// <summary>Loads a scene. Returns null if no loader knows its name.</summary>
    public ISceneLoadInfo LoadScene(string sceneName, SceneLoadMode mode, bool activate)
    {
        ISceneLoadInfo info = null;
        // Currently, there is only one loader, for all scenes.
        foreach (var loader in _sceneLoaders)
            if (loader.IsSceneExists(sceneName))
                info = loader.LoadSceneAsync(sceneName, mode, activate);
        if (info == null)
            VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, $"Scene {sceneName} not found!");
        else
            AddWaitingScene(info);
        return info;
    }

    // Removes the entries of scenes that were loaded and unloaded, because they would keep the scenes in memory.
    void AddWaitingScene(ISceneLoadInfo info)
    {
        _waitingForActivate.RemoveAll(old => old.Scene is { IsLoaded: false });
        _waitingForActivate.Add(info);
    }

    [Unused]
    public void ActivateAllWaitingScenes()
    {
        foreach (var info in _waitingForActivate)
            info.ActivateScene();
    }

    /// <summary>Makes a scene the active one, if it is loaded.</summary>
    public void SetActiveScene(string sceneName)
    {
        if (FindLoaded(sceneName) is { } scene)
            Scenes.SetActive(scene);
    }

    [Unused]
    public void UnloadScene(string sceneName)
    {
        if (FindLoaded(sceneName) is { } scene)
            Scenes.Unload(scene);
    }

    [Unused]
    public void UnloadScenes()
    {
        foreach (var scene in Scenes.All.Reverse().ToArray())
            Scenes.Unload(scene);
    }

    /// <summary>Does nothing: at a restart, this object still loads the first scene of the new client.</summary>
    public void Dispose() { }

    static Scene FindLoaded(string sceneName) => Scenes.Find(sceneName) is { IsLoaded: true } scene ? scene : null;
}
