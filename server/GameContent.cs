namespace Korvo.LocalServer;

using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

/// <summary>
/// What the game is played with: its tables, the player as he starts, and the files that clients download.
/// </summary>
public sealed class GameContent
{
    const string Tables = "tables";

    readonly string _folder;
    readonly string _newPlayer;
    readonly Lazy<DynamicConfig> _config;
    readonly Lazy<ServerTables> _rules;
    readonly Lazy<byte[]> _download;
    readonly Lazy<Dictionary<string, string>> _texts;
    readonly Lazy<Frames.Written> _push;

    /// <param name="configuration">The document with all tables, as clients get it.</param>
    /// <param name="newPlayer">
    /// What an account begins with, as a document like <see cref="LocalServer.NewPlayer"/>.
    /// </param>
    /// <param name="rules">The tables that only the server knows.</param>
    /// <param name="folder">What is served for download; without it, nothing is.</param>
    public GameContent(string configuration = "{}", string newPlayer = "{}", string rules = "{}", string folder = null)
    {
        Configuration = configuration;
        _newPlayer = newPlayer;
        _folder =
            folder == null
                ? null
                : Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar;
        _config = new(() => Json.Read<DynamicConfig>(configuration));
        _rules = new(() => Json.Read<ServerTables>(rules));
        _texts = new(() =>
            Find("loc/en.json") is { } file
                ? Json.Read<TextFile>(File.ReadAllText(file)).Dict.ToDictionary(text => text.Key, text => text.Value)
                : []
        );
        _download = new(() => Zip(Json.Write(new ConfigJson { hash = Hash, cache = configuration })));
        _push = new(() =>
            new(Frames.Of(RemoteEventName.config, new ConfigJson { hash = Hash, cache = configuration }))
        );
        RulesHash = Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(rules)))[..16];
        // The hash is never negative: -1 tells clients that there is no configuration.
        Hash = BitConverter.ToInt32(SHA256.HashData(Encoding.UTF8.GetBytes(configuration))) & int.MaxValue;
    }

    /// <summary>Reads a folder that the content builder has made for servers. What it lacks is empty.</summary>
    /// <exception cref="DirectoryNotFoundException">The message is for a person.</exception>
    public static GameContent Load(string folder)
    {
        if (folder != null && !Directory.Exists(folder))
            throw new DirectoryNotFoundException($"The game's content is missing ({folder}).");
        return new(Read("config.json"), Read("player.json"), Read("rules.json"), folder);

        string Read(string name)
        {
            string file = folder == null ? null : Path.Combine(folder, Tables, name);
            return File.Exists(file) ? File.ReadAllText(file) : "{}";
        }
    }

    public string Configuration { get; }
    public DynamicConfig Config => _config.Value;
    public ServerTables Rules => _rules.Value;

    /// <summary>A text in English, for the server's own pages; without one, its key.</summary>
    public string Text(string key) => _texts.Value.GetValueOrDefault(key ?? "", key);

    /// <summary>Changes whenever the configuration does.</summary>
    public int Hash { get; }

    /// <summary>Changes whenever the tables do that only the server knows.</summary>
    public string RulesHash { get; }

    /// <summary>The configuration as a file for download.</summary>
    public byte[] Download => _download.Value;

    internal Frames.Written ConfigurationPush => _push.Value;

    /// <summary>A new copy each time, since the account that gets it will change it.</summary>
    public NewPlayer NewPlayer() => Json.Read<NewPlayer>(_newPlayer);

    /// <summary>
    /// The full path of a file to download, or null. Neither the server's tables nor anything outside the folder can be
    /// named.
    /// </summary>
    public string Find(string name)
    {
        if (_folder == null || name.Contains('\0'))
            return null;
        string path = Path.GetFullPath(Path.Combine(_folder, name));
        bool isPublic =
            path.StartsWith(_folder, StringComparison.Ordinal)
            && !path.StartsWith(_folder + Tables, StringComparison.OrdinalIgnoreCase);
        return isPublic && File.Exists(path) ? path : null;
    }

    static byte[] Zip(string text)
    {
        var zipped = new MemoryStream();
        using (var zip = new GZipStream(zipped, CompressionLevel.Optimal))
            zip.Write(Encoding.UTF8.GetBytes(text));
        return zipped.ToArray();
    }

    /// <summary>The texts of one language, as clients download them.</summary>
    sealed class TextFile
    {
        public List<Entry> Dict = [];

        public sealed record Entry(string Key, string Value);
    }
}
