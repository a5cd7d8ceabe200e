namespace Korvo.Core.Signals;

/// <summary>The city scene has loaded.</summary>
public sealed class SceneLoadedSignal(string sceneName) : IGameSignal
{
    public readonly string SceneName = sceneName;
}
