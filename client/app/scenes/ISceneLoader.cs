namespace Korvo.SceneManagment;

using Korvo.Engine;

/// <summary>Loads and unloads scenes from a certain source.</summary>
public interface ISceneLoader
{
    bool IsSceneExists(string sceneName);

    /// <param name="activate">If false, the scene waits for <see cref="ISceneLoadInfo.ActivateScene"/>.</param>
    ISceneLoadInfo LoadSceneAsync(string sceneName, SceneLoadMode mode, bool activate);

    [Unused]
    void UnloadSceneAsync(ISceneLoadInfo scene);
}
