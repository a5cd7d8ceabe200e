namespace Korvo.Engine;

/// <summary>A template written as XML; see docs/templates.md for the language.</summary>
public sealed class XmlTemplate : Template
{
    readonly List<ObjectPlan> _roots;
    readonly int _objects;

    internal XmlTemplate(string name, List<ObjectPlan> roots, int objects, List<TemplateProblem> problems)
    {
        Name = name;
        _roots = roots;
        _objects = objects;
        Problems = problems;
    }

    public string Name { get; }

    /// <summary>What is wrong with it; the rest is built all the same.</summary>
    public IReadOnlyList<TemplateProblem> Problems { get; }

    protected internal override SceneObject Build(Transform parent) => BuildAll(parent)[0];

    protected internal override void BuildScene() => BuildAll(null);

    SceneObject[] BuildAll(Transform parent)
    {
        var made = new SceneObject[_objects];
        Lifecycle.Hold();
        try
        {
            foreach (var root in _roots)
                root.Build(parent, made);
            foreach (var root in _roots)
                root.Fill(made);
        }
        finally
        {
            Lifecycle.Release();
        }
        return made;
    }
}
