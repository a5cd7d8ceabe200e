namespace Korvo.Engine;

using System.IO.Compression;

/// <summary>
/// A content pack, which is a zip file. It is compressed for the download and stored without compression on the device.
/// Both forms can be read.
/// </summary>
public sealed class PackFile : IDisposable
{
    /// <summary>The limit for all files of a pack together: more than ten times the size of the largest pack.</summary>
    internal const long MaxUnpackedBytes = 256 << 20;

    static readonly DateTimeOffset FixedDate = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    readonly ZipArchive _zip;

    public PackFile(string path)
    {
        FilePath = path;
        // Shared, so that the game can delete the pack while it is open, also on Windows.
        var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        try
        {
            _zip = new ZipArchive(file, ZipArchiveMode.Read);
            if (_zip.Entries.Sum(entry => entry.Length) > MaxUnpackedBytes)
                throw new InvalidDataException(
                    $"{Path.GetFileName(path)} unpacks to more than {MaxUnpackedBytes >> 20} MB."
                );
        }
        catch
        {
            file.Dispose();
            throw;
        }
    }

    public string FilePath { get; }
    public IEnumerable<string> FileNames => _zip.Entries.Select(e => e.FullName);

    public byte[] ReadFile(string name)
    {
        var entry =
            _zip.GetEntry(name) ?? throw new InvalidDataException($"{Path.GetFileName(FilePath)} has no file {name}.");
        var bytes = new byte[entry.Length];
        using var content = entry.Open();
        content.ReadExactly(bytes);
        return bytes;
    }

    public void Dispose() => _zip.Dispose();

    /// <summary>Writes a pack. The same files always result in the same bytes.</summary>
    public static void Write(string path, IEnumerable<(string Name, byte[] Bytes)> files, bool compressed)
    {
        using var zip = new ZipArchive(File.Create(path), ZipArchiveMode.Create);
        foreach (var (name, bytes) in files)
        {
            var entry = zip.CreateEntry(
                name,
                compressed ? CompressionLevel.SmallestSize : CompressionLevel.NoCompression
            );
            entry.LastWriteTime = FixedDate;
            using var content = entry.Open();
            content.Write(bytes);
        }
    }

    /// <summary>
    /// Copies a pack without compression, so that its files load faster. The target appears only when it is complete.
    /// </summary>
    public static void CopyUncompressed(string source, string target)
    {
        string partialPath = target + PackDownload.PartialExtension;
        try
        {
            using (var pack = new PackFile(source))
                Write(partialPath, pack.FileNames.Select(name => (name, pack.ReadFile(name))), compressed: false);
            File.Move(partialPath, target, overwrite: true);
        }
        catch
        {
            File.Delete(partialPath);
            throw;
        }
    }
}
