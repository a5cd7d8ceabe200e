namespace Korvo.Engine;

using System.Collections.Concurrent;
using System.Xml;
using System.Xml.Linq;

/// <summary>
/// Reads templates and remembers them, so that a window costs its reading only once. Models, and scenes with their lands,
/// take megabytes: they are remembered only while they are in use.
/// </summary>
/// <param name="findModel">Models can be used like templates; null where there are none.</param>
public sealed class TemplateLibrary(
    ComponentTypes types,
    Func<string, TemplateSource> find,
    Func<string, Model> findModel = null
)
{
    /// <summary>Null for a name that is none.</summary>
    readonly ConcurrentDictionary<string, WeakReference<Model>> _models = new();
    readonly ConcurrentDictionary<string, XmlTemplate> _templates = new();
    readonly ConcurrentDictionary<string, (TemplateSource Source, XElement Root, TemplateProblem Problem)> _sources =
        new();

    public ComponentTypes Types => types;

    /// <summary>Told of every plain value while templates are read; for checks of content.</summary>
    public Action<AuthoredValue> ValueRead { get; init; }

    /// <summary>Told of every component, once all is set on it; for checks of content.</summary>
    public Action<AuthoredComponent> ComponentRead { get; init; }

    /// <summary>The template of that name; null if there is none.</summary>
    public XmlTemplate Get(string name)
    {
        if (_templates.TryGetValue(name, out var known))
            return known;
        var root = Source(name).Root;
        if (root == null && Model(name) == null)
            return null;
        var template = new TemplateCompiler(this).Compile(name);
        return root == null || IsScene(root) ? template : _templates.GetOrAdd(name, template);
    }

    /// <summary>Forgets what was read, after a source has changed.</summary>
    public void Clear()
    {
        _templates.Clear();
        _sources.Clear();
        _models.Clear();
    }

    // A scene may be another one with parameters.
    bool IsScene(XElement root) =>
        root?.Name.LocalName is { } kind && (kind == "Scene" || Source(kind).Root?.Name.LocalName == "Scene");

    internal Model Model(string name)
    {
        if (findModel == null || _models.TryGetValue(name, out var known) && known == null)
            return null;
        if (known != null && known.TryGetTarget(out var model))
            return model;
        model = findModel(name);
        _models[name] = model == null ? null : new(model);
        return model;
    }

    internal (TemplateSource Source, XElement Root, TemplateProblem Problem) Source(string name) =>
        _sources.GetOrAdd(
            name,
            n =>
            {
                var source = find(n);
                if (source == null)
                    return default;
                try
                {
                    return (source, XDocument.Parse(source.Text, LoadOptions.SetLineInfo).Root, null);
                }
                catch (XmlException e)
                {
                    // What cannot be read at all becomes an empty object.
                    return (source, new XElement("Object"), new(source.File, e.LineNumber, e.Message));
                }
            }
        );
}

/// <summary>The text of a template and the file it came from.</summary>
public sealed record TemplateSource(string File, string Text);
