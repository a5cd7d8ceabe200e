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
}
