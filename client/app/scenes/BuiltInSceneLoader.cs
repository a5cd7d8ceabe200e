/*
 * Starts and unloads built-in scenes through Scenes, wrapping each load in a BuiltInSceneLoadInfo.
 */
namespace Korvo.SceneManagment;

using Korvo.Engine;

/// <summary>Loads scenes that are part of the program.</summary>
[Unused]
public sealed class BuiltInSceneLoader : ISceneLoader
{
    public bool IsSceneExists(string sceneName)
    {
        // Tests existence by opening the content and closing it again on return. Without a source
        // the result is null, which counts as not existing.
        using var content = Scenes.Source?.OpenScene(sceneName);
        return content != null;
    }

    public ISceneLoadInfo LoadSceneAsync(string sceneName, SceneLoadMode mode, bool activate) =>
        new BuiltInSceneLoadInfo(Scenes.Load(sceneName, mode == SceneLoadMode.Additive, activate));

    public void UnloadSceneAsync(ISceneLoadInfo scene) => Scenes.Unload((SceneLoad)scene.AsyncOperation);
}
