namespace Korvo.LocalServer;

using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

/// <summary>What the game is played with: the configuration tables, the player as he starts, and the files that clients download.</summary>
public sealed class GameContent
{
    readonly string _files, _newPlayer;

    /// <param name="configuration">The document with all tables, as clients get it.</param>
    /// <param name="newPlayer">What an account begins with, as a document like <see cref="LocalServer.NewPlayer"/>.</param>
    /// <param name="files">The folder that is served for download; without one, there is nothing to download.</param>
    public GameContent(string configuration, string newPlayer, string files = null)
    {
        (Configuration, _newPlayer) = (configuration, newPlayer);
        _files = files == null ? null : Path.TrimEndingDirectorySeparator(Path.GetFullPath(files)) + Path.DirectorySeparatorChar;
        // Never negative: clients take -1 for "none".
        Hash = BitConverter.ToInt32(SHA256.HashData(Encoding.UTF8.GetBytes(configuration))) & int.MaxValue;
    }

    public string Configuration { get; }

    /// <summary>Changes whenever the configuration does.</summary>
    public int Hash { get; }

    /// <summary>The configuration as a file for download.</summary>
    public byte[] Download => field ??= Zip(Json.Write(new ConfigJson { hash = Hash, cache = Configuration }));

    /// <summary>Reads what the content folder holds; what it lacks is empty.</summary>
    public static GameContent Load(string folder)
    {
        return new(Read("config.json"), Read("player.json"), folder);

        string Read(string name)
        {
            string file = folder == null ? null : Path.Combine(folder, "tables", name);
            return File.Exists(file) ? File.ReadAllText(file) : "{}";
        }
    }

    /// <summary>A fresh copy each time, since the account goes on from it.</summary>
    public NewPlayer NewPlayer() => Json.Read<NewPlayer>(_newPlayer);

    /// <summary>The full path of a file to download, or null. Nothing outside the folder can be named.</summary>
    public string Find(string name)
    {
        if (_files == null || name.Contains('\0'))
            return null;
        string path = Path.GetFullPath(Path.Combine(_files, name));
        return path.StartsWith(_files, StringComparison.Ordinal) && File.Exists(path) ? path : null;
    }

    static byte[] Zip(string text)
    {
        var zipped = new MemoryStream();
        using (var zip = new GZipStream(zipped, CompressionLevel.Optimal))
            zip.Write(Encoding.UTF8.GetBytes(text));
        return zipped.ToArray();
    }
}
