namespace Korvo.Engine;

/// <summary>Reads content from files in local folders. The address of a file is its name without extension.</summary>
public sealed class FolderProvider(params string[] folders) : IContentProvider
{
    readonly Dictionary<string, string> _paths = [];

    public ContentCatalog Catalog { get; private set; } = ContentCatalog.Empty;

    public void Initialize()
    {
        // All files belong to one pack that does not exist, because every location needs a pack.
        var pack = new ContentPack("local.bundle", size: 0, hash: "", labels: []);
        var files = folders
            .SelectMany(f => Directory.EnumerateFiles(f, "*", SearchOption.AllDirectories))
            .Order(StringComparer.Ordinal)
            .ToArray();
        // The catalogue refuses two files with the same name.
        Catalog = new(
            files.Select(f => new ContentLocation(Path.GetFileNameWithoutExtension(f), Path.GetExtension(f), pack, ""))
        );
        foreach (string file in files)
            _paths[Path.GetFileNameWithoutExtension(file)] = file;
    }

    public byte[] ReadFile(ContentLocation location) => File.ReadAllBytes(_paths[location.Address]);

    public ContentFile ReadBuiltIn(string name) =>
        folders.Select(f => ContentFile.ReadOrNull(f, name)).FirstOrDefault(f => f != null);
}
