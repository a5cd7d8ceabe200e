namespace Korvo.Engine;

/// <summary>Opens scenes by their names: from content packs in the game, from code in tests.</summary>
public interface ISceneSource
{
    /// <summary>Null if there is no such scene.</summary>
    ISceneContent OpenScene(string name);
}

/// <summary>The contents of a scene, which may still be loading.</summary>
public interface ISceneContent : IDisposable
{
    /// <summary>From 0 to 1. At 1, the scene can be built.</summary>
    float Progress { get; }

    /// <summary>Why loading has failed; null if it has not.</summary>
    string Error { get; }

    /// <summary>
    /// Creates the scene's objects. All objects that are created during this call belong to the scene.
    /// </summary>
    void Build(Scene scene);
}

/// <summary>A scene that is being loaded.</summary>
public sealed class SceneLoad
{
    bool _mayAppear;

    /// <param name="showWhenLoaded">If false, the scene only appears after <see cref="Show"/> was called.</param>
    internal SceneLoad(string name, bool additive, bool showWhenLoaded, ISceneContent content)
    {
        Name = name;
        IsAdditive = additive;
        _mayAppear = showWhenLoaded;
        Content = content;
    }

    /// <summary>Null if there is no such scene. Then there is an <see cref="Error"/>.</summary>
    internal ISceneContent Content { get; }
    public string Name { get; }
    public bool IsAdditive { get; }
    public Scene Scene { get; internal set; }
    public bool IsDone { get; private set; }

    /// <summary>Why loading has failed; null if it has not.</summary>
    public string Error => Content == null ? $"There is no scene \"{Name}\"." : Content.Error;

    /// <summary>From 0 to 1. At most 0.9 while the scene waits for <see cref="Show"/>.</summary>
    public float Progress => IsDone ? 1 : Math.Min(Content?.Progress ?? 0, 0.9f);

    /// <summary>Raised once, when the scene is ready or loading has failed.</summary>
    public event Action<SceneLoad> Completed;

    /// <summary>Lets the scene appear as soon as it is loaded.</summary>
    public void Show() => _mayAppear = true;

    internal bool IsReady => Content == null || Content.Error != null || _mayAppear && Content.Progress >= 1;

    internal void Complete()
    {
        IsDone = true;
        Content?.Dispose(); // No longer needed: the scene has been built, or loading has failed.
        Completed?.Invoke(this);
        Completed = null;
    }
}
