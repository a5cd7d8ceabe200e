namespace Korvo.Protocol;

using System.IO.Compression;
using System.Runtime.InteropServices;
using System.Text;

/// <summary>The format of large pushes: JSON, compressed with gzip, as little-endian 32-bit integers.</summary>
public sealed class SimpleBytesModel
{
    public int[] b;

    /// <param name="shortcut">A faster converter for some types. It must write the same JSON.</param>
    public static SimpleBytesModel Pack(object record, JsonConverter shortcut = null)
    {
        var packed = new MemoryStream();
        using (var zip = new GZipStream(packed, CompressionLevel.Fastest, leaveOpen: true))
        using (var text = new StreamWriter(zip, new UTF8Encoding(false), 16 << 10))
            Json.Write(record, text, shortcut);
        packed.SetLength((packed.Length + 3) & ~3); // padding; readers stop at the end of the gzip stream
        return new() { b = MemoryMarshal.Cast<byte, int>(packed.GetBuffer().AsSpan(0, (int)packed.Length)).ToArray() };
    }

    /// <summary>Reads the record from the text of a compressed push.</summary>
    public static T Unpack<T>(string text)
        where T : class
    {
        var numbers =
            Json.Read<SimpleBytesModel>(text)?.b
            ?? throw new JsonSerializationException("The packed push has no \"b\".");
        using var zip = new LimitedGZipStream(new MemoryStream(MemoryMarshal.AsBytes<int>(numbers).ToArray()));
        return Json.Read<T>(new StreamReader(zip, Encoding.UTF8))
            ?? throw new JsonSerializationException("The packed push is empty.");
    }
}
