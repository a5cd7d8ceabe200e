namespace Korvo.Engine;

using System.Text;

/// <summary>Lets windows, widgets and scenes be instantiated by their address.</summary>
public sealed class TemplateLoader : IContentLoader
{
    readonly TemplateLibrary _library;

    public TemplateLoader(ComponentTypes types) => _library = new(types, Find, FindModel);

    static TemplateSource Find(string name)
    {
        // Names of plain components are no addresses, so most look-ups end here.
        if (ContentSystem.Catalog.Find(name) is not { Extension: ".xml" } location) return null;
        return new(name + ".xml", Encoding.UTF8.GetString(ContentSystem.Provider.Read(location)));
    }

    static Model FindModel(string name) => ContentSystem.Catalog.Find(name) is { Extension: Model.Extension } location
        ? ModelFile.Read(new MemoryStream(ContentSystem.Provider.Read(location)), name) : null;

    public bool CanLoad(Type assetType) => assetType == typeof(Template);

    public object Load(ContentFile file, Type assetType)
    {
        var template = _library.Get(file.Address);
        foreach (var problem in template.Problems) Faults.Report(new FormatException(problem.ToString()));
        return template;
    }
}
