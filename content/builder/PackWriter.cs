namespace Korvo.ContentBuilder;

using Korvo.Engine;

/// <summary>
/// Sorts the built files into packs by their labels, and writes the catalogue. The name of a pack contains a hash of
/// its files, so unchanged packs keep their names and players do not download them again. Two folders are not packed:
/// the program reads the files below "builtin/" by name, before it has a catalogue, and the content server publishes
/// the files below "server/" as they are.
/// </summary>
sealed class PackWriter(string output, LabelRules rules)
{
    const string BuiltInFolder = "builtin/";
    const string LooseFileFolder = "server/";
    const string CatalogName = "catalog";

    /// <summary>
    /// File types that make up most of the download and seldom change. Each type has separate packs, so that a new
    /// window or script is a small download.
    /// </summary>
    static readonly HashSet<string> SeparatelyPackedExtensions = [".anim", ".bank", ".jpg", ".model", ".png"];

    /// <summary>The client replaces this with the address of its content server.</summary>
    const string ServerPlaceholder = "%need_replace%/";

    readonly string _serverFolder = Path.Combine(output, "server");
    readonly string _programFolder = Path.Combine(output, "program");

    public void Write(IReadOnlyList<BuiltFile> files)
    {
        Directory.CreateDirectory(_serverFolder);
        Directory.CreateDirectory(_programFolder);
        var packed = files.Where(f => !f.IsIn(BuiltInFolder) && !f.IsIn(LooseFileFolder)).ToArray();
        foreach (var same in packed.GroupBy(f => f.Address).Where(g => g.Count() > 1))
            throw new ContentException(
                $"Several files have the address \"{same.Key}\": {string.Join(", ", same.Select(f => f.Path))}."
            );

        var existingPacks = ReadExistingPacks();
        var catalog = new ContentCatalog(
            packed
                .GroupBy(f => (Labels: string.Join(' ', rules.GetLabels(f.Path)), Kind: GetPackGroup(f)))
                .ToArray()
                .AsParallel()
                .SelectMany(group =>
                    WritePack(
                        group.Key.Labels.Split(' '),
                        [.. group.OrderBy(f => f.Address, StringComparer.Ordinal)],
                        existingPacks
                    )
                )
        );

        var shipped = catalog.Packs.Where(p => p.Labels.Contains(LabelRules.ProgramLabel)).ToArray();
        foreach (var pack in shipped)
            if (!File.Exists(Path.Combine(_programFolder, pack.FileName)))
                PackFile.CopyUncompressed(
                    Path.Combine(_serverFolder, pack.FileName),
                    Path.Combine(_programFolder, pack.FileName)
                );

        byte[] list = catalog.Serialize();
        string hash = ContentCatalog.ComputeHash(list);
        string settings = $"{hash};{CatalogName};{ServerPlaceholder}{CatalogName};{list.Length}";
        // The hash is written last, so that everyone who reads it also finds the matching catalogue.
        BuiltFile[] catalogFiles =
        [
            new(CatalogName + ".json", hash, () => list),
            new(CatalogName + ".hash", "", () => ToBytes(hash)),
        ];

        WriteLooseFiles(
            _programFolder,
            [.. shipped.Select(p => p.FileName)],
            [
                .. files.Where(f => f.IsIn(BuiltInFolder)),
                new(BuiltInFolder + "PackCatalog/catalog.txt", "", () => ToBytes(settings)),
                .. catalogFiles,
            ]
        );
        WriteLooseFiles(
            _serverFolder,
            [.. catalog.Packs.Select(p => p.FileName)],
            [
                .. files
                    .Where(f => f.IsIn(LooseFileFolder))
                    .Select(f => f with { Path = f.Path[LooseFileFolder.Length..] }),
                .. catalogFiles,
            ]
        );
    }

    static string GetPackGroup(BuiltFile file) =>
        SeparatelyPackedExtensions.TryGetValue(Path.GetExtension(file.Name), out string kind) ? kind : "";

    static byte[] ToBytes(string text) => System.Text.Encoding.UTF8.GetBytes(text);

    Dictionary<string, ContentPack> ReadExistingPacks()
    {
        string path = Path.Combine(_serverFolder, CatalogName + ".json");
        try
        {
            return File.Exists(path)
                ? ContentCatalog.Deserialize(File.ReadAllBytes(path)).Packs.ToDictionary(p => p.FileName)
                : [];
        }
        catch (Exception e) when (e is System.Text.Json.JsonException or InvalidDataException)
        {
            return [];
        }
    }

    IEnumerable<ContentLocation> WritePack(
        string[] labels,
        BuiltFile[] files,
        Dictionary<string, ContentPack> existingPacks
    )
    {
        string name =
            $"{labels[0].ToLowerInvariant()}_{ContentPipeline.ComputeHash(files.Select(f => f.Name + f.Hash))[..12]}.bundle";
        string path = Path.Combine(_serverFolder, name);
        if (!existingPacks.TryGetValue(name, out var pack) || !File.Exists(path))
        {
            PackFile.Write(path + ".part", files.Select(f => (f.Name, f.Read())), compressed: true);
            byte[] whole = File.ReadAllBytes(path + ".part");
            File.Move(path + ".part", path, overwrite: true);
            pack = new(ServerPlaceholder + name, whole.Length, ContentCatalog.ComputeHash(whole), labels);
        }
        // An existing pack can have other labels, because its name only contains the first one.
        pack = new(pack.InternalId, pack.Size, pack.Hash, labels);
        return files.Select(f => new ContentLocation(f.Address, Path.GetExtension(f.Name), pack, f.Hash[..16]));
    }

    /// <summary>Writes the files that have changed, and deletes the files of earlier builds.</summary>
    static void WriteLooseFiles(string folder, HashSet<string> packNames, BuiltFile[] files)
    {
        foreach (var file in files)
        {
            string path = Path.Combine(folder, file.Path);
            byte[] bytes = file.Read();
            if (File.Exists(path) && bytes.AsSpan().SequenceEqual(File.ReadAllBytes(path)))
                continue;
            Directory.CreateDirectory(Path.GetDirectoryName(path));
            File.WriteAllBytes(path, bytes);
        }
        var needed = files
            .Select(f => Path.GetFullPath(f.Path, folder))
            .Concat(packNames.Select(p => Path.GetFullPath(p, folder)))
            .ToHashSet();
        foreach (string path in Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
            if (!needed.Contains(path))
                File.Delete(path);
    }
}
