namespace Korvo.Engine;

/// <summary>A set of objects that are loaded and unloaded together.</summary>
public sealed class Scene
{
    readonly List<SceneObject> _roots = [];

    internal Scene(string name) => Name = name;

    public string Name { get; }
    public bool IsLoaded { get; internal set; }

    /// <summary>
    /// Provides the dependencies of the scene's objects. A scene and those that are added to it share one container.
    /// </summary>
    public Container Container { get; set; }
    public ReadOnlyList<SceneObject> Roots => new(_roots);

    internal void AddRoot(SceneObject root)
    {
        root.Transform.OwnScene = this;
        _roots.Add(root);
    }

    internal void RemoveRoot(SceneObject root)
    {
        root.Transform.OwnScene = null;
        _roots.Remove(root);
    }

    internal int GetRootIndex(SceneObject root) => _roots.IndexOf(root);

    public override string ToString() => Name;
}
