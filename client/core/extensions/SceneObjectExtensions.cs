namespace Korvo.Extensions;

using Korvo.Engine;

/// <summary>Operations on scene objects.</summary>
public static class SceneObjectExtensions
{
    /// <summary>Lets an object survive every change of scenes, until a restart.</summary>
    public static void KeepThroughScenes(this SceneObject go)
    {
        go.Transform.SetParent(null);
        Scenes.Move(go, Scenes.Persistent);
    }

    /// <summary>Switches on the one and off the others. Null switches all of them off.</summary>
    public static void ShowAloneAmong(this SceneObject shown, params ReadOnlySpan<SceneObject> all)
    {
        foreach (var each in all)
            each.SetActive(each == shown);
    }
}
