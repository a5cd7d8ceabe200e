/*
 * Feeds the client's readers with data that is small to send but expands to, claims or streams far
 * more than they should take, and checks that they refuse it. The compressed cases go one megabyte
 * past a limit, the picture cases set a modest size against an excessive one, and the HTTP case
 * runs a local server that does not stop sending by itself. The input is built in memory, except
 * for one pack file in a temporary folder that Dispose deletes after the test.
 */
namespace Korvo.Tests.Net;

using System.IO.Compression;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>The client limits the size of everything that a server sends, whatever the server says about it.</summary>
public sealed class HostileBytesTests : IDisposable
{
    /// <summary>
    /// One megabyte of zeros, shared as the content of the compressed data, as every entry of the
    /// pack file and as the endless HTTP body, so that large inputs need little memory.
    /// </summary>
    static readonly byte[] Nothing = new byte[1 << 20];

    readonly string _folder = Directory.CreateTempSubdirectory("korvo-bytes-").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    /// <summary>Packs this many megabytes of zeros into a thousandth of their size.</summary>
    static byte[] Pack(int megabytes, Func<Stream, Stream> packer)
    {
        var packed = new MemoryStream();
        // The compressor writes its last block and its checksum when it is disposed, so the bytes
        // may be taken only after this statement. ToArray still works on the memory stream that
        // this closes.
        using (var zip = packer(packed))
            for (; megabytes > 0; megabytes--)
                zip.Write(Nothing);
        return packed.ToArray();
    }

    [Fact]
    public void Compressed_data_that_expands_too_much_is_rejected()
    {
        const int maxEventMegabytes = 32;
        const int maxModelMegabytes = 64;
        const int maxPackMegabytes = 256;

        byte[] zip = Pack(maxEventMegabytes + 1, to => new GZipStream(to, CompressionLevel.Fastest));
        // The bytes are sent as whole numbers of four bytes each.
        Array.Resize(ref zip, (zip.Length + 3) & ~3);
        // ToInt32 throws if it gets fewer than four bytes, which would happen in the last chunk
        // without the padding above. The mask rounds up: a length of 10 becomes 13 & ~3 = 12.
        int[] numbers = [.. zip.Chunk(4).Select(bytes => BitConverter.ToInt32(bytes))];
        string text = Json.Write(new SimpleBytesModel { b = numbers });
        Assert.Contains(
            "32 MB",
            Assert.Throws<InvalidDataException>(() => SimpleBytesModel.Unpack<PlayerDTO>(text)).Message
        );

        byte[] model =
        [
            .. "KMDL"u8,
            4,
            .. Pack(maxModelMegabytes + 1, to => new ZLibStream(to, CompressionLevel.Fastest)),
        ];
        Assert.Throws<InvalidDataException>(() => ModelFile.Read(new MemoryStream(model), "model"));

        string pack = Path.Combine(_folder, "large.bundle");
        const int packMegabytes = maxPackMegabytes + 1;
        // The entries "0" to "256" all refer to the same array, so 257 MB of content take one
        // megabyte of memory here.
        PackFile.Write(pack, Enumerable.Range(0, packMegabytes).Select(i => ($"{i}", Nothing)), compressed: true);
        Assert.Throws<InvalidDataException>(() => new PackFile(pack));

        // The catalogue already names the size of the pack.
        ContentLocation listed = new("large", ".txt", new("large.bundle", packMegabytes << 20, "", []), "");
        // 257 << 20 is 269,484,032 bytes, which still fits into an int. Here the number in the
        // catalogue must be enough for a refusal, without any pack being opened.
        Assert.Throws<InvalidDataException>(() => ContentCatalog.Deserialize(new ContentCatalog([listed]).Serialize()));
    }

    [Theory]
    [InlineData(100, true)]
    [InlineData(20_000, false)]
    public void A_small_file_that_claims_to_be_a_huge_bitmap_is_rejected(int side, bool isAccepted)
    {
        // The load returns null for a refused picture instead of throwing. The pixels are missing
        // in both cases, so only the claimed size can make the difference: 20,000 x 20,000 pixels
        // of three bytes would need 1.2 GB.
        var picture = Sprite.Load("bitmap", CreateBitmapWithoutPixels(side));
        Assert.Equal(isAccepted, picture != null);
    }

    [Theory]
    [InlineData(100, true)]
    [InlineData(90_000, false)]
    public void A_huge_vector_picture_is_rejected(int side, bool isAccepted)
    {
        var picture = LoadVector(side, "<path d='M0 0H9V9Z'/>");
        Assert.Equal(isAccepted, picture != null);
    }

    /// <summary>Its size would only be known when it is drawn, which is too late.</summary>
    [Fact]
    public void A_vector_picture_that_contains_a_bitmap_is_rejected()
    {
        string bitmap = Convert.ToBase64String(CreateBitmapWithoutPixels(side: 20_000));
        string image = $"<image width='9' height='9' href='data:image/bmp;base64,{bitmap}'/>";
        // The same frame of 100 x 100 is accepted with a path in it, so the refusal is due to the
        // embedded image.
        Assert.Null(LoadVector(side: 100, image));
    }

    /// <summary>Creates the header of a square bitmap. Its pixels are missing, so the file is always small.</summary>
    static byte[] CreateBitmapWithoutPixels(int side)
    {
        var bitmap = new MemoryStream();
        using var header = new BinaryWriter(bitmap, Encoding.ASCII);
        header.Write("BM"u8);
        // The shift binds more strongly than the bitwise or, so this is 0x00180001. Written in
        // little-endian order, it fills two 16-bit fields: 1 plane, then 24 bits per pixel.
        const int onePlaneWith24Bits = 1 | 24 << 16;
        // Two bytes of signature and 13 numbers of four bytes make 54, which is both the stated
        // file size and the offset at which the pixels would start.
        int[] numbers = [54, 0, 54, 40, side, side, onePlaneWith24Bits, 0, 0, 0, 0, 0, 0];
        Array.ForEach(numbers, header.Write);
        return bitmap.ToArray();
    }

    static Sprite LoadVector(int side, string content)
    {
        string vector = $"<svg xmlns='http://www.w3.org/2000/svg' width='{side}' height='{side}'>{content}</svg>";
        return Sprite.Load("vector", Encoding.UTF8.GetBytes(vector));
    }

    [Fact]
    public async Task An_endless_HTTP_reply_is_cut_off()
    {
        // With port 0, the system picks a free port. It is known only after Start, which therefore
        // has to come before LocalEndpoint is used in the address.
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var serving = Task.Run(() => ReplyForever(listener), TestContext.Current.CancellationToken);
        using var transport = new ThreadedHttpTransport();
        HttpReply reply = null;
        var call = new HttpCall { Url = $"http://{listener.LocalEndpoint}/", MaxReplyBytes = 100_000 };
        transport.Send(call, answer => reply = answer);
        // The reply is handed over while this thread runs the callbacks, so the test has to poll.
        // After 60 seconds it fails instead of hanging.
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    transport.RunCallbacks();
                    return reply != null;
                },
                60_000
            )
        );
        Assert.Equal("the reply is longer than 100000 bytes", reply.ErrorMessage);
        // The client has closed the connection.
        await serving.WaitAsync(TimeSpan.FromMinutes(1), TestContext.Current.CancellationToken);
    }

    static void ReplyForever(TcpListener listener)
    {
        using var client = listener.AcceptTcpClient();
        using var stream = client.GetStream();
        stream.ReadExactly(new byte[20]);
        // Without a content length, the body lasts until the connection closes, so the client has
        // to count the bytes itself.
        stream.Write("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n"u8);
        // The loop ends when a write fails because the client has closed the connection. The test
        // waits for that to prove that the client really hung up.
        try
        {
            while (true)
                stream.Write(Nothing);
        }
        catch (IOException) { }
    }
}
