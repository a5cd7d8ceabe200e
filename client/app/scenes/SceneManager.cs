namespace Korvo.SceneManagment;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>Loads, switches and unloads scenes by their names.</summary>
public sealed class SceneManager(ISceneLoader[] sceneLoaders) : IDisposable
{
    const string BATTLE_SCENE_NAME = "Scene_Battle";
    const string REPLAY_SCENE_NAME = "Scene_Replay";

    readonly List<ISceneLoader> _sceneLoaders = [.. sceneLoaders];
    readonly List<ISceneLoadInfo> _waitingForActivate = [];

    [Unused]
    public string CurrentActiveScene => Scenes.Active.Name;

    /// <summary>Whether leaving a screen means a way back to the city.</summary>
    public bool IsUIGraphInBattleMode => FindLoaded(REPLAY_SCENE_NAME) != null || FindLoaded(BATTLE_SCENE_NAME) != null;

    /// <summary>
    /// Every loader that knows the scene loads it; the last one's load is returned. Null when nobody does.
    /// </summary>
    public ISceneLoadInfo LoadScene(string sceneName, SceneLoadMode mode, bool activate)
    {
        ISceneLoadInfo info = null;
        foreach (var loader in _sceneLoaders)
            if (loader.IsSceneExists(sceneName))
                info = loader.LoadSceneAsync(sceneName, mode, activate);
        if (info == null)
            VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, $"Scene {sceneName} not found!");
        else
            Remember(info);
        return info;
    }

    // Scenes that were left need no activation any more, and each would keep its load in memory.
    void Remember(ISceneLoadInfo info)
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

    public void Dispose() { }

    static Scene FindLoaded(string sceneName) => Scenes.Find(sceneName) is { IsLoaded: true } scene ? scene : null;
}
