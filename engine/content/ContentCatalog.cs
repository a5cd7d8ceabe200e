namespace Korvo.Engine;

using System.Security.Cryptography;
using System.Text.Json;

/// <summary>One content file: its address, and the pack that contains it.</summary>
/// <param name="Hash">The first digits of the file's hash, which are enough to detect damage.</param>
public sealed record ContentLocation(string Address, string Extension, ContentPack Pack, string Hash)
{
    public string FileName => Address + Extension;
}

/// <summary>The list of all content, by address and by label.</summary>
public sealed class ContentCatalog
{
    public static readonly ContentCatalog Empty = new([]);

    readonly Dictionary<string, ContentLocation> _byAddress = [];
    readonly Dictionary<string, List<ContentPack>> _byLabel = [];

    public ContentCatalog(IEnumerable<ContentLocation> locations)
    {
        foreach (var location in locations)
        {
            if (!_byAddress.TryAdd(location.Address, location))
                throw new InvalidDataException(
                    $"Two files have the address \"{location.Address}\": {_byAddress[location.Address].FileName} and {location.FileName}."
                );
        }

        Packs = [.. _byAddress.Values.Select(l => l.Pack).Distinct()];
        foreach (var pack in Packs)
        foreach (string label in pack.Labels)
        {
            if (!_byLabel.TryGetValue(label, out var packs))
            {
                packs = [];
                _byLabel[label] = packs;
            }
            packs.Add(pack);
        }
    }

    /// <summary>Identifies the version of the catalogue. Empty if it was not read from a file.</summary>
    public string Hash { get; private init; } = "";
    public IReadOnlyList<ContentPack> Packs { get; }
    public IReadOnlyCollection<ContentLocation> Locations => _byAddress.Values;

    public ContentLocation FindLocation(string address) =>
        address == null ? null : _byAddress.GetValueOrDefault(address);

    public IEnumerable<ContentLocation> GetLocations(string label) =>
        Locations.Where(l => l.Pack.Labels.Contains(label));

    /// <summary>
    /// Returns the packs for some addresses and labels, without duplicates. Unknown keys are ignored. For an address,
    /// returns all packs with the same labels, because the models, images and sounds for that file are in other packs.
    /// </summary>
    /// <param name="keys">Addresses and labels.</param>
    public IReadOnlyCollection<ContentPack> GetPacks(IEnumerable<string> keys)
    {
        var packs = new HashSet<ContentPack>();
        foreach (string key in keys)
            if (FindLocation(key) is { } location)
                packs.UnionWith(Packs.Where(pack => pack.Labels.SequenceEqual(location.Pack.Labels)));
            else if (_byLabel.TryGetValue(key, out var labelled))
                packs.UnionWith(labelled);
        return packs;
    }

    // ---- file format ----

    sealed record PackEntry(
        string Id,
        long Size,
        string Hash,
        IReadOnlyList<string> Labels,
        SortedDictionary<string, string> Files
    );

    static readonly JsonSerializerOptions Json = new()
    {
        WriteIndented = true,
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public byte[] Serialize() =>
        JsonSerializer.SerializeToUtf8Bytes(
            Packs
                .OrderBy(p => p.FileName, StringComparer.Ordinal)
                .Select(p => new PackEntry(
                    p.InternalId,
                    p.Size,
                    p.Hash,
                    p.Labels,
                    new(
                        Locations.Where(l => l.Pack == p).ToDictionary(l => l.FileName, l => l.Hash),
                        StringComparer.Ordinal
                    )
                )),
            Json
        );

    public static ContentCatalog Deserialize(byte[] file)
    {
        var locations = new List<ContentLocation>();
        foreach (var entry in JsonSerializer.Deserialize<PackEntry[]>(file, Json))
        {
            var pack = new ContentPack(entry.Id, entry.Size, entry.Hash, entry.Labels);
            // The pack's name becomes a file name on this device, so it must not contain a path.
            if (
                pack.FileName != Path.GetFileName(pack.FileName)
                || !pack.FileName.EndsWith(ContentPack.Extension, StringComparison.Ordinal)
            )
                throw new InvalidDataException($"The catalogue has an invalid pack name: \"{pack.FileName}\".");
            if (pack.Size is < 0 or > PackFile.MaxUnpackedBytes)
                throw new InvalidDataException(
                    $"The catalogue has an invalid size for {pack.FileName}: {pack.Size} bytes."
                );

            foreach (var (name, hash) in entry.Files)
            {
                string extension = Path.GetExtension(name);
                locations.Add(new(name[..^extension.Length], extension, pack, hash));
            }
        }
        return new(locations) { Hash = ComputeHash(file) };
    }

    public static string ComputeHash(byte[] data) => Convert.ToHexStringLower(SHA256.HashData(data));
}
