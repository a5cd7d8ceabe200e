namespace Korvo.Engine;

using System.Text;

/// <summary>Loads windows, widgets and scenes from XML. Also loads models, which can be used like widgets.</summary>
public sealed class TemplateLoader(ComponentTypes types) : IContentLoader
{
    const string XmlExtension = ".xml";

    /// <summary>The templates that were read with this version of the content catalogue.</summary>
    sealed record Cache(string CatalogHash, TemplateLibrary Library);

    Cache _cache;
    readonly System.Collections.Concurrent.ConcurrentDictionary<TemplateProblem, bool> _reportedProblems = [];

    /// <summary>The current cache. After an update of the catalogue, a new one is created.</summary>
    TemplateLibrary Library
    {
        get
        {
            string catalogHash = ContentSystem.Catalog.Hash;
            var cache = _cache;
            if (cache?.CatalogHash == catalogHash)
                return cache.Library;
            cache = new(catalogHash, new(types, FindSource, FindModel));
            // Without a catalogue, nothing is cached, because only the first scene is loaded then.
            if (catalogHash != "")
                _cache = cache;
            return cache.Library;
        }
    }

    static TemplateSource FindSource(string name)
    {
        if (ContentSystem.Catalog.FindLocation(name) is { Extension: XmlExtension } location)
            return CreateSource(name, ContentSystem.Provider.ReadFile(location));
        // Usually there is no such file, because this is called for all element names and most belong to components.
        return ContentSystem.Provider.ReadBuiltIn(name) is { Extension: XmlExtension } file
            ? CreateSource(name, file.Bytes)
            : null;
    }

    static Model FindModel(string name) =>
        ContentSystem.Catalog.FindLocation(name) is { Extension: Model.Extension } location
            ? ModelFile.Read(new MemoryStream(ContentSystem.Provider.ReadFile(location)), name)
            : null;

    static TemplateSource CreateSource(string name, byte[] text) =>
        new(name + XmlExtension, Encoding.UTF8.GetString(text));

    public bool CanRead(string extension) => extension is XmlExtension or Model.Extension;

    public bool CanLoad(Type assetType) => assetType == typeof(Template);

    public object Load(ContentFile file, Type assetType)
    {
        // Only the name of the file is used, because the library reads all templates itself: this one, and the widgets
        // in it.
        var template = Library.FindTemplate(file.Address);
        // An error in a widget is found again in every window that uses it, but reported only once.
        foreach (var problem in template.Problems)
            if (_reportedProblems.TryAdd(problem, true))
                Faults.Report(new FormatException(problem.ToString()));
        return template;
    }
}
