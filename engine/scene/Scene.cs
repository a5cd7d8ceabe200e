namespace Korvo.Engine;

/// <summary>A set of objects that is loaded and unloaded together.</summary>
public sealed class Scene
{
    readonly List<SceneObject> _roots = [];

    internal Scene(string name) => Name = name;

    public string Name { get; }
    public bool IsLoaded { get; internal set; }

    /// <summary>Where objects of this scene find their services; all scenes of one place share it.</summary>
    public Container Container { get; set; }
    public ListView<SceneObject> Roots => new(_roots);

    internal void Add(SceneObject o)
    {
        o.Transform.OwnScene = this;
        _roots.Add(o);
    }

    internal void Remove(SceneObject o)
    {
        o.Transform.OwnScene = null;
        _roots.Remove(o);
    }

    internal int IndexOf(SceneObject o) => _roots.IndexOf(o);

    public override string ToString() => Name;
}
