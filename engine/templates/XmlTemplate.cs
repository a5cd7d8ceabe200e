namespace Korvo.Engine;

/// <summary>A template from an XML file. The format is described in docs/templates.md.</summary>
public sealed class XmlTemplate : Template
{
    readonly List<ObjectPlan> _roots;
    readonly int _objectCount;

    internal XmlTemplate(string name, List<ObjectPlan> roots, int objectCount, List<TemplateProblem> problems)
    {
        Name = name;
        _roots = roots;
        _objectCount = objectCount;
        Problems = problems;
    }

    public string Name { get; }

    /// <summary>The errors in the template. The rest of it still works.</summary>
    public IReadOnlyList<TemplateProblem> Problems { get; }

    protected internal override SceneObject Build(Transform parent) => BuildAll(parent)[0];

    protected internal override void BuildScene() => BuildAll(parent: null);

    SceneObject[] BuildAll(Transform parent)
    {
        var objects = new SceneObject[_objectCount];
        Lifecycle.BeginBatch();
        try
        {
            foreach (var root in _roots)
                root.Build(parent, objects);
            foreach (var root in _roots)
                root.ApplySettings(objects);
        }
        finally
        {
            Lifecycle.EndBatch();
        }
        return objects;
    }
}
