namespace Korvo.MiniGame;

using Korvo.Engine;

/// <summary>The icon of a stage, in its three states.</summary>
public sealed class MiniGameStage
{
    [Authored("stage")]
    public string Name;

    [Authored("mark")]
    public SceneObject Prefab;

    [Authored("active")]
    public SceneObject ActiveState;

    [Authored("inactive")]
    public SceneObject InactiveState;

    [Authored("passed")]
    public SceneObject PassedState;
}
