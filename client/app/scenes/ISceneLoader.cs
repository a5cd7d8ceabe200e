namespace Korvo.SceneManagment;

using Korvo.Engine;

/// <summary>One way to load scenes.</summary>
public interface ISceneLoader
{
    bool IsSceneExists(string sceneName);

    /// <summary>A scene that is not activated waits for <see cref="ISceneLoadInfo.ActivateScene"/>.</summary>
    ISceneLoadInfo LoadSceneAsync(string sceneName, SceneLoadMode mode, bool activate);

    [Unused]
    void UnloadSceneAsync(ISceneLoadInfo scene);
}
