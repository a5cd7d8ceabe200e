namespace Korvo.Protocol;

using System.IO.Compression;

/// <summary>Decompresses data from a server, up to a limit: otherwise a few bytes could fill the memory.</summary>
public sealed class LimitedGZipStream(Stream packed) : GZipStream(packed, CompressionMode.Decompress)
{
    /// <summary>The limit in bytes: twenty times the size of all tables of the game.</summary>
    const long MaxSize = 32 << 20;

    long _read;

    // The other methods for reading call this one.
    public override int Read(byte[] buffer, int offset, int count)
    {
        int read = base.Read(buffer, offset, count);
        _read += read;
        return _read <= MaxSize
            ? read
            : throw new InvalidDataException($"The unpacked data is larger than {MaxSize >> 20} MB.");
    }
}
