namespace Korvo.Protocol;

using System.IO.Compression;

/// <summary>
/// Reads what a server has zipped. A few bytes can stand for more than the memory holds, so there is an end to it.
/// </summary>
public sealed class Unzipping(Stream packed) : GZipStream(packed, CompressionMode.Decompress)
{
    /// <summary>In bytes: twenty times as much as all tables of the game.</summary>
    const long Most = 32 << 20;

    long _read;

    // The other ways to read lead here.
    public override int Read(byte[] buffer, int offset, int count)
    {
        int read = base.Read(buffer, offset, count);
        _read += read;
        return _read <= Most ? read : throw new InvalidDataException($"It unpacks to more than {Most >> 20} MB.");
    }
}
