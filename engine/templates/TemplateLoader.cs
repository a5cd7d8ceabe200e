namespace Korvo.Engine;

using System.Text;

/// <summary>Loads windows, widgets and scenes from XML, and models that are used like them.</summary>
public sealed class TemplateLoader(ComponentTypes types) : IContentLoader
{
    const string Ending = ".xml";

    /// <summary>The templates that were read with this version of the content catalogue.</summary>
    sealed record Known(string Catalog, TemplateLibrary Library);

    Known _known;
    readonly System.Collections.Concurrent.ConcurrentDictionary<TemplateProblem, bool> _told = [];

    /// <summary>The current cache. After an update of the catalogue, a new one is created.</summary>
    TemplateLibrary Library
    {
        get
        {
            string catalog = ContentSystem.Catalog.Hash;
            var known = _known;
            if (known?.Catalog == catalog)
                return known.Library;
            known = new(catalog, new(types, Find, FindModel));
            // Not cached before there is a catalogue. Only the first scene is loaded then.
            if (catalog != "")
                _known = known;
            return known.Library;
        }
    }

    static TemplateSource Find(string name)
    {
        if (ContentSystem.Catalog.Find(name) is { Extension: Ending } location)
            return Source(name, ContentSystem.Provider.Read(location));
        // Called for every element name. Most are components, and only a few are built-in templates.
        return ContentSystem.Provider.ReadBuiltIn(name) is { Extension: Ending } file ? Source(name, file.Bytes) : null;
    }

    static Model FindModel(string name) =>
        ContentSystem.Catalog.Find(name) is { Extension: Model.Extension } location
            ? ModelFile.Read(new MemoryStream(ContentSystem.Provider.Read(location)), name)
            : null;

    static TemplateSource Source(string name, byte[] text) => new(name + Ending, Encoding.UTF8.GetString(text));

    public bool CanRead(string extension) => extension is Ending or Model.Extension;

    public bool CanLoad(Type assetType) => assetType == typeof(Template);

    public object Load(ContentFile file, Type assetType)
    {
        var template = Library.Get(file.Address);
        // An error in a widget is found again in every window that uses it, but reported only once.
        foreach (var problem in template.Problems)
            if (_told.TryAdd(problem, true))
                Faults.Report(new FormatException(problem.ToString()));
        return template;
    }
}
