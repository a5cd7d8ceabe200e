namespace Korvo.Engine;

using System.Text;

/// <summary>Lets windows, widgets and scenes be instantiated by their address.</summary>
public sealed class TemplateLoader(ComponentTypes types) : IContentLoader
{
    const string Ending = ".xml";

    /// <summary>What was read while this catalogue was in use.</summary>
    sealed record Known(string Catalog, TemplateLibrary Library);

    Known _known;
    readonly System.Collections.Concurrent.ConcurrentDictionary<TemplateProblem, bool> _told = [];

    /// <summary>Another catalogue may have another widget of the same name.</summary>
    TemplateLibrary Library
    {
        get
        {
            string catalog = ContentSystem.Catalog.Hash;
            var known = _known;
            if (known?.Catalog == catalog)
                return known.Library;
            known = new(catalog, new(types, Find, FindModel));
            // Before there is a catalogue, only the first scene is read.
            if (catalog != "")
                _known = known;
            return known.Library;
        }
    }

    static TemplateSource Find(string name)
    {
        if (ContentSystem.Catalog.Find(name) is { Extension: Ending } location)
            return Source(name, ContentSystem.Provider.Read(location));
        // Most names are those of components; very few templates are built in.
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
        // A mistake in a widget is one of every window that uses it.
        foreach (var problem in template.Problems)
            if (_told.TryAdd(problem, true))
                Faults.Report(new FormatException(problem.ToString()));
        return template;
    }
}
