namespace Korvo.Engine;

using System.Collections.Concurrent;
using System.Xml;
using System.Xml.Linq;

/// <summary>
/// Compiles templates, and caches all except those of scenes and models, which would keep megabytes of models in memory.
/// Models themselves are cached only while they are in use. Can be used on several threads at once.
/// </summary>
/// <param name="findModel">Finds a model, which can be used like a template. Null if there are no models.</param>
public sealed class TemplateLibrary(
    ComponentTypes types,
    Func<string, TemplateSource> find,
    Func<string, Model> findModel = null
)
{
    /// <summary>The models by name. Null for a name without a model.</summary>
    readonly ConcurrentDictionary<string, WeakReference<Model>> _models = new();
    readonly ConcurrentDictionary<string, XmlTemplate> _templates = new();
    readonly ConcurrentDictionary<string, (TemplateSource Source, XElement Root, TemplateProblem Problem)> _sources =
        new();

    public ComponentTypes Types => types;

    /// <summary>Called for each plain value in a template, so that the content can be checked.</summary>
    public Action<AuthoredValue> OnValueRead { get; init; }

    /// <summary>Called for each component with all its settings, so that the content can be checked.</summary>
    public Action<AuthoredComponent> OnComponentRead { get; init; }

    /// <summary>Returns the template or model with this name, or null.</summary>
    public XmlTemplate FindTemplate(string name)
    {
        if (_templates.TryGetValue(name, out var cached))
            return cached;
        var root = ReadSource(name).Root;
        bool hasXml = root != null;
        var model = hasXml ? null : FindModel(name);
        if (!hasXml && model == null)
            return null;

        var template = new TemplateCompiler(this).Compile(name);
        GC.KeepAlive(model); // The compiler finds it again in the cache, which does not keep it.
        bool isLarge = !hasXml || IsScene(root);
        return isLarge ? template : _templates.GetOrAdd(name, template);
    }

    /// <summary>Clears all caches. For tests, whose files can change.</summary>
    public void Clear()
    {
        _templates.Clear();
        _sources.Clear();
        _models.Clear();
    }

    // The root of a scene can also be another scene, with values for its parameters, but not a third one.
    bool IsScene(XElement root) =>
        root?.Name.LocalName is { } kind && (kind == "Scene" || ReadSource(kind).Root?.Name.LocalName == "Scene");

    internal Model FindModel(string name)
    {
        if (findModel == null)
            return null;
        if (_models.TryGetValue(name, out var cached))
        {
            bool isNoModel = cached == null;
            if (isNoModel)
                return null;
            if (cached.TryGetTarget(out var cachedModel))
                return cachedModel;
            // The model was no longer in use, so its memory was freed.
        }

        var model = findModel(name);
        _models[name] = model == null ? null : new(model);
        return model;
    }

    internal (TemplateSource Source, XElement Root, TemplateProblem Problem) ReadSource(string name) =>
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
                    // If the XML is invalid, the template is an empty object.
                    return (source, new XElement("Object"), new(source.File, e.LineNumber, e.Message));
                }
            }
        );
}

/// <summary>The text of a template and the file it came from.</summary>
public sealed record TemplateSource(string File, string Text);
