/*
 * Loads scenes through the ResourceManager and unloads them by releasing their handle.
 */
namespace Korvo.SceneManagment;

using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Loads scenes from the content packs.</summary>
public sealed class ContentSceneLoader : ISceneLoader
{
    /// <summary>
    /// Makes no check, so a wrong name only shows up when the scene is loaded.
    /// </summary>
    public bool IsSceneExists(string sceneName) => true;

    public ISceneLoadInfo LoadSceneAsync(string sceneName, SceneLoadMode mode, bool activate) =>
        new ContentSceneLoadInfo(ResourceManager.Instance.LoadScene(sceneName, mode, activate).Handle);

    [Unused]
    public void UnloadSceneAsync(ISceneLoadInfo scene) => ((ContentHandle)scene.AsyncOperation).Release();
}
