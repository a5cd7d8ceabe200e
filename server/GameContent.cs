namespace Korvo.LocalServer;

using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

/// <summary>
/// The game's tables and texts, the state of a new player, and the files that clients download. The tables for clients
/// are called the configuration.
/// </summary>
public sealed class GameContent
{
    const string TablesFolder = "tables";
    const string TextsFolder = "loc";
    const string EnglishCode = "en";

    /// <summary>The full path of the folder with the files for download, with a separator at the end.</summary>
    readonly string? _folder;
    readonly string _newPlayerJson;
    readonly Lazy<DynamicConfig> _config;
    readonly Lazy<ServerTables> _tables;
    readonly Lazy<byte[]> _compressedConfiguration;
    readonly Lazy<Dictionary<string, Lazy<Texts>>> _texts;
    readonly Lazy<MessageEncoder.EncodedMessage> _configurationMessage;

    /// <param name="configuration">The JSON document with the tables for clients.</param>
    /// <param name="newPlayerJson">The initial state of an account, a <see cref="LocalServer.NewPlayer"/>.</param>
    /// <param name="serverTables">The JSON document with the tables that only the server needs.</param>
    /// <param name="folder">The folder with the files for download; null for none.</param>
    public GameContent(
        string configuration = "{}",
        string newPlayerJson = "{}",
        string serverTables = "{}",
        string? folder = null
    )
    {
        ConfigurationJson = configuration;
        _newPlayerJson = newPlayerJson;
        if (folder != null)
            _folder = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar;

        _config = new(() => DisableValueCaching(Json.Read<DynamicConfig>(configuration)));
        _tables = new(() => Json.Read<ServerTables>(serverTables));
        _texts = new(CreateTextLoaders);
        _compressedConfiguration = new(() => Compress(Json.Write(CreateConfigurationRecord())));
        _configurationMessage = new(() =>
            new(MessageEncoder.Encode(RemoteEventName.config, CreateConfigurationRecord()))
        );

        TablesHash = Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(serverTables)))[..16];
        // The hash is never negative: -1 tells clients that there is no configuration.
        ConfigurationHash = BitConverter.ToInt32(SHA256.HashData(Encoding.UTF8.GetBytes(configuration))) & int.MaxValue;

        ConfigJson CreateConfigurationRecord() => new() { hash = ConfigurationHash, cache = configuration };
    }

    /// <summary>Disables a cache that is made for the client, where all values belong to one player.</summary>
    static DynamicConfig DisableValueCaching(DynamicConfig config)
    {
        foreach (var production in config.HouseResources)
        {
            production.Limit?.IsCachingDisabled = true;
            production.RewardPerHour?.IsCachingDisabled = true;
        }
        return config;
    }

    /// <summary>Loads a folder that the content builder has written for servers. Missing tables are empty.</summary>
    /// <exception cref="DirectoryNotFoundException">Its message can be shown to the user.</exception>
    public static GameContent Load(string? folder)
    {
        if (folder != null && !Directory.Exists(folder))
            throw new DirectoryNotFoundException($"The game's content is missing ({folder}).");
        return new(Read("config.json"), Read("player.json"), serverTables: Read("rules.json"), folder);

        string Read(string name)
        {
            string? file = folder == null ? null : Path.Combine(folder, TablesFolder, name);
            return File.Exists(file) ? File.ReadAllText(file) : "{}";
        }
    }

    /// <summary>The hash of the configuration. Clients compare it with that of their stored copy.</summary>
    public int ConfigurationHash { get; }

    /// <summary>The hash of the server's own tables. A replay only works with the tables of its battle.</summary>
    public string TablesHash { get; }

    /// <summary>The tables for clients, as they are sent.</summary>
    public string ConfigurationJson { get; }
    public DynamicConfig Config => _config.Value;

    /// <summary>The tables that only the server needs.</summary>
    public ServerTables Tables => _tables.Value;

    /// <param name="language">A code such as "de_DE" or "de".</param>
    public bool SupportsLanguage(string? language) => _texts.Value.ContainsKey(GetLanguageCode(language));

    /// <summary>The texts in a language, or the English ones if the game does not support it.</summary>
    /// <inheritdoc cref="SupportsLanguage"/>
    public Texts GetTexts(string? language) =>
        _texts.Value[SupportsLanguage(language) ? GetLanguageCode(language) : EnglishCode].Value;

    public Texts English => GetTexts(EnglishCode);

    static string GetLanguageCode(string? language) => string.Concat((language ?? "").Take(2)).ToLowerInvariant();

    /// <summary>
    /// Creates a loader for each language. The files are named after its two-letter code. A file is read only when its
    /// texts are first needed.
    /// </summary>
    Dictionary<string, Lazy<Texts>> CreateTextLoaders()
    {
        string folder = Path.Combine(_folder ?? "", TextsFolder);
        var files = _folder != null && Directory.Exists(folder) ? Directory.GetFiles(folder, "*.json") : [];
        var texts = files.ToDictionary(
            file => Path.GetFileNameWithoutExtension(file),
            file => new Lazy<Texts>(() => Texts.Load(Path.GetFileNameWithoutExtension(file), file))
        );
        texts.TryAdd(EnglishCode, new(() => Texts.Load(EnglishCode, null)));
        return texts;
    }

    /// <summary>The configuration with its hash, compressed for download.</summary>
    public byte[] CompressedConfiguration => _compressedConfiguration.Value;

    /// <summary>The same as an event, for clients that sign in with an old configuration.</summary>
    internal MessageEncoder.EncodedMessage ConfigurationMessage => _configurationMessage.Value;

    /// <summary>Creates a new object on each call, because the account changes it.</summary>
    public NewPlayer CreateNewPlayer() => Json.Read<NewPlayer>(_newPlayerJson);

    /// <summary>
    /// Returns the full path of a file for download, or null if there is none. The server's own tables and files
    /// outside the folder are never found.
    /// </summary>
    public string? FindPublicFile(string name)
    {
        if (_folder == null || name.Contains('\0'))
            return null;
        string path = Path.GetFullPath(Path.Combine(_folder, name));
        bool isPublic =
            path.StartsWith(_folder, StringComparison.Ordinal)
            && !path.StartsWith(_folder + TablesFolder, StringComparison.OrdinalIgnoreCase);
        return isPublic && File.Exists(path) ? path : null;
    }

    static byte[] Compress(string text)
    {
        var zipped = new MemoryStream();
        using (var zip = new GZipStream(zipped, CompressionLevel.Optimal))
            zip.Write(Encoding.UTF8.GetBytes(text));
        return zipped.ToArray();
    }
}
