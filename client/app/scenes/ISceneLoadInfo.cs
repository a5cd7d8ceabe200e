namespace Korvo.SceneManagment;

using Korvo.Engine;

/// <summary>A scene that is being loaded.</summary>
public interface ISceneLoadInfo : IDisposable
{
    /// <summary>Raised once at the end, even if the scene could not be loaded.</summary>
    event Action Complete;

    /// <summary>From 0 to 1.</summary>
    float Progress { get; }

    [Unused]
    object AsyncOperation { get; }

    /// <summary>Null until the scene is loaded, or if that has failed.</summary>
    Scene Scene { get; }

    [Unused]
    void ActivateScene();
}
