namespace Korvo.SceneManagment;

using Korvo.Engine;

/// <summary>A scene on its way.</summary>
public interface ISceneLoadInfo : IDisposable
{
    /// <summary>Raised once, when the load has ended, well or badly.</summary>
    event Action Complete;

    /// <summary>From 0 to 1.</summary>
    float Progress { get; }

    [Unused]
    object AsyncOperation { get; }

    /// <summary>Null until the scene stands, and for good if it could not be loaded.</summary>
    Scene Scene { get; }

    [Unused]
    void ActivateScene();
}
