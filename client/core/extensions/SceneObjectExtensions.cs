namespace Korvo.Extensions;

using Korvo.Engine;

public static class SceneObjectExtensions
{
    /// <summary>Keeps the object when the scene changes, until the game restarts.</summary>
    public static void KeepAcrossScenes(this SceneObject go)
    {
        go.Transform.SetParent(null);
        Scenes.MoveObject(go, Scenes.Persistent);
    }

    /// <summary>
    /// Activates one object and deactivates all others. If <paramref name="shown"/> is null, all are deactivated.
    /// </summary>
    public static void ActivateOnly(this SceneObject shown, params ReadOnlySpan<SceneObject> all)
    {
        foreach (var each in all)
            each.SetActive(each == shown);
    }
}
