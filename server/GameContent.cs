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
    const string Spoken = "loc";
    const string EnglishLetters = "en";

    readonly string? _folder;
    readonly string _newPlayer;
    readonly Lazy<DynamicConfig> _config;
    readonly Lazy<ServerTables> _rules;
    readonly Lazy<byte[]> _download;
    readonly Lazy<Dictionary<string, Lazy<Texts>>> _texts;
    readonly Lazy<MessageEncoder.EncodedMessage> _push;

    /// <param name="configuration">The document with all tables, as clients get it.</param>
    /// <param name="newPlayer">
    /// What an account begins with, as a document like <see cref="LocalServer.NewPlayer"/>.
    /// </param>
    /// <param name="rules">The tables that only the server knows.</param>
    /// <param name="folder">What is served for download; without it, nothing is.</param>
    public GameContent(string configuration = "{}", string newPlayer = "{}", string rules = "{}", string? folder = null)
    {
        Configuration = configuration;
        _newPlayer = newPlayer;
        _folder =
            folder == null
                ? null
                : Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar;
        _config = new(() => ForAllPlayers(Json.Read<DynamicConfig>(configuration)));
        _rules = new(() => Json.Read<ServerTables>(rules));
        _texts = new(FindTexts);
        _download = new(() => Zip(Json.Write(new ConfigJson { hash = Hash, cache = configuration })));
        _push = new(() =>
            new(MessageEncoder.Encode(RemoteEventName.config, new ConfigJson { hash = Hash, cache = configuration }))
        );
        RulesHash = Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(rules)))[..16];
        // The hash is never negative: -1 tells clients that there is no configuration.
        Hash = BitConverter.ToInt32(SHA256.HashData(Encoding.UTF8.GetBytes(configuration))) & int.MaxValue;
    }

    static DynamicConfig ForAllPlayers(DynamicConfig config)
    {
        foreach (var made in config.HouseResources)
        {
            made.Limit?.IsForAllPlayers = true;
            made.RewardPerHour?.IsForAllPlayers = true;
        }
        return config;
    }

    /// <summary>Reads a folder that the content builder has made for servers. What it lacks is empty.</summary>
    /// <exception cref="DirectoryNotFoundException">The message is for a person.</exception>
    public static GameContent Load(string? folder)
    {
        if (folder != null && !Directory.Exists(folder))
            throw new DirectoryNotFoundException($"The game's content is missing ({folder}).");
        return new(Read("config.json"), Read("player.json"), Read("rules.json"), folder);

        string Read(string name)
        {
            string? file = folder == null ? null : Path.Combine(folder, Tables, name);
            return File.Exists(file) ? File.ReadAllText(file) : "{}";
        }
    }

    public string Configuration { get; }
    public DynamicConfig Config => _config.Value;
    public ServerTables Rules => _rules.Value;

    /// <param name="language">A code such as "de_DE" or "de".</param>
    public bool Speaks(string? language) => _texts.Value.ContainsKey(LettersOf(language));

    /// <summary>The texts of a language. Whoever speaks one that the game does not gets the English ones.</summary>
    /// <inheritdoc cref="Speaks"/>
    public Texts TextsIn(string? language) =>
        _texts.Value[Speaks(language) ? LettersOf(language) : EnglishLetters].Value;

    public Texts English => TextsIn(EnglishLetters);

    static string LettersOf(string? language) => string.Concat((language ?? "").Take(2)).ToLowerInvariant();

    /// <summary>Each table is read when somebody needs it.</summary>
    Dictionary<string, Lazy<Texts>> FindTexts()
    {
        string folder = Path.Combine(_folder ?? "", Spoken);
        var files = _folder != null && Directory.Exists(folder) ? Directory.GetFiles(folder, "*.json") : [];
        var texts = files.ToDictionary(
            file => Path.GetFileNameWithoutExtension(file),
            file => new Lazy<Texts>(() => Texts.Read(Path.GetFileNameWithoutExtension(file), file))
        );
        texts.TryAdd(EnglishLetters, new(() => Texts.Read(EnglishLetters, null)));
        return texts;
    }

    /// <summary>Changes whenever the configuration does.</summary>
    public int Hash { get; }

    /// <summary>Changes whenever the tables do that only the server knows.</summary>
    public string RulesHash { get; }

    /// <summary>The configuration as a file for download.</summary>
    public byte[] Download => _download.Value;

    internal MessageEncoder.EncodedMessage ConfigurationPush => _push.Value;

    /// <summary>A new copy each time, since the account that gets it will change it.</summary>
    public NewPlayer NewPlayer() => Json.Read<NewPlayer>(_newPlayer);

    /// <summary>
    /// The full path of a file to download, or null. Neither the server's tables nor anything outside the folder can be
    /// named.
    /// </summary>
    public string? Find(string name)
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
}
