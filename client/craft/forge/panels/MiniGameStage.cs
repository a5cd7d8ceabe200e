namespace Korvo.MiniGame;

using Korvo.Engine;

/// <summary>The icon of a stage, in its three states.</summary>
public sealed class MiniGameStage
{
    [Authored("stage")]
    public string Name;

    /// <summary>The whole icon, in the scene despite the name.</summary>
    [Authored("mark")]
    public SceneObject Prefab;

    [Authored("active")]
    public SceneObject ActiveState;

    [Authored("inactive")]
    public SceneObject InactiveState;

    [Authored("passed")]
    public SceneObject PassedState;

    /// <summary>Shows the icon as one that is still ahead, or hides it if the run has no such stage.</summary>
    public void Reset(bool isInRun)
    {
        Prefab.SetActive(isInRun);
        InactiveState.SetActive(isInRun);
        ActiveState.SetActive(false);
        PassedState.SetActive(false);
    }
}
