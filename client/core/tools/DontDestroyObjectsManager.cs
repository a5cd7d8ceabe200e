namespace Korvo.Tools;

using Korvo.Engine;

/// <summary>
/// Knows the objects that survive every change of scenes, so that a restart can find and destroy them.
/// </summary>
public sealed class DontDestroyObjectsManager : Component
{
    [Unused]
    public List<SceneObject> GetAllDDObjects() => Object ? [.. Object.Scene.Roots] : [];
}
