namespace Korvo.Engine;

/// <summary>Where scenes come from: packs in the program, plain code in tests.</summary>
public interface ISceneSource
{
    /// <summary>Null if there is no such scene.</summary>
    ISceneContent Open(string name);
}

/// <summary>What one scene is made of, possibly still on its way.</summary>
public interface ISceneContent : IDisposable
{
    /// <summary>0 to 1; the scene can be built at 1.</summary>
    float Progress { get; }

    /// <summary>Why it cannot be had; null as long as all is well.</summary>
    string Error { get; }

    /// <summary>Makes the scene's objects; what is made meanwhile belongs to it.</summary>
    void Build(Scene scene);
}

/// <summary>One scene on its way.</summary>
public sealed class SceneLoad
{
    bool _activate;

    internal SceneLoad(string name, bool additive, bool activate, ISceneContent content)
    {
        Name = name;
        IsAdditive = additive;
        _activate = activate;
        Content = content;
    }

    internal ISceneContent Content { get; }
    public string Name { get; }
    public bool IsAdditive { get; }
    public Scene Scene { get; internal set; }
    public bool IsDone { get; private set; }

    /// <summary>Why the scene did not come; null if it did.</summary>
    public string Error => Content == null ? $"There is no scene \"{Name}\"." : Content.Error;

    /// <summary>0 to 1; stays below 1 while the scene waits to be activated.</summary>
    public float Progress => IsDone ? 1 : Math.Min(Content?.Progress ?? 0, 0.9f);

    /// <summary>Runs once, when the scene stands or could not be had.</summary>
    public event Action<SceneLoad> Completed;

    public void Activate() => _activate = true;

    internal bool IsReady => Content == null || Content.Error != null || _activate && Content.Progress >= 1;

    internal void End()
    {
        IsDone = true;
        Content?.Dispose();
        Completed?.Invoke(this);
        Completed = null;
    }
}
