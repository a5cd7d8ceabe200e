namespace Korvo.Tools;

using Korvo.Engine;

/// <summary>Finds the objects that are kept when the scene changes, so that a restart can destroy them.</summary>
public sealed class DontDestroyObjectsManager : Component
{
    [Unused]
    public List<SceneObject> GetAllDDObjects() => Object ? [.. Object.Scene.Roots] : [];
}
