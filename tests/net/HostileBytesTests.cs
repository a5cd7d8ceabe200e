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
    static readonly byte[] Nothing = new byte[1 << 20];

    readonly string _folder = Directory.CreateTempSubdirectory("korvo-bytes-").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    /// <summary>Packs this many megabytes of zeros into a thousandth of their size.</summary>
    static byte[] Pack(int megabytes, Func<Stream, Stream> packer)
    {
        var packed = new MemoryStream();
        using (var zip = packer(packed))
            for (; megabytes > 0; megabytes--)
                zip.Write(Nothing);
        return packed.ToArray();
    }

    [Fact]
    public void Compressed_data_that_expands_too_much_is_rejected()
    {
        byte[] push = Pack(33, to => new GZipStream(to, CompressionLevel.Fastest));
        Array.Resize(ref push, (push.Length + 3) & ~3);
        string text = Json.Write(
            new SimpleBytesModel { b = [.. push.Chunk(4).Select(four => BitConverter.ToInt32(four))] }
        );
        Assert.Contains(
            "32 MB",
            Assert.Throws<InvalidDataException>(() => SimpleBytesModel.Unpack<PlayerDTO>(text)).Message
        );

        byte[] model = [.. "KMDL"u8, 4, .. Pack(65, to => new ZLibStream(to, CompressionLevel.Fastest))];
        Assert.Throws<InvalidDataException>(() => ModelFile.Read(new MemoryStream(model), "model"));

        string pack = Path.Combine(_folder, "large.bundle");
        PackFile.Write(pack, Enumerable.Range(0, 257).Select(i => ($"{i}", Nothing)), compressed: true);
        Assert.Throws<InvalidDataException>(() => new PackFile(pack));
        ContentLocation named = new("large", ".txt", new("large.bundle", 257 << 20, "", []), "");
        Assert.Throws<InvalidDataException>(() => ContentCatalog.Deserialize(new ContentCatalog([named]).Serialize()));
    }

    [Fact]
    public void Small_files_that_claim_to_be_huge_pictures_are_rejected()
    {
        var bitmap = new MemoryStream();
        using (var head = new BinaryWriter(bitmap, Encoding.ASCII, leaveOpen: true))
        {
            head.Write("BM"u8);
            int[] places = [54, 0, 54, 40, 20_000, 20_000, 1 | 24 << 16, 0, 0, 0, 0, 0, 0];
            Array.ForEach(places, head.Write);
        }
        Assert.Null(Sprite.Load("bitmap", bitmap.ToArray()));
        string within =
            $"<image width='9' height='9' href='data:image/bmp;base64,{Convert.ToBase64String(bitmap.ToArray())}'/>";
        foreach (var (side, content) in ((int, string)[])[(90_000, "<path d='M0 0H9V9Z'/>"), (9, within)])
        {
            string vector = $"<svg xmlns='http://www.w3.org/2000/svg' width='{side}' height='{side}'>{content}</svg>";
            Assert.Null(Sprite.Load("vector", Encoding.UTF8.GetBytes(vector)));
        }
    }

    [Fact]
    public async Task An_endless_HTTP_reply_is_cut_off()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var serving = Task.Run(() => ReplyForever(listener), TestContext.Current.CancellationToken);
        using var lane = new ThreadedHttpTransport();
        HttpReply reply = null;
        var call = new HttpCall { Url = $"http://{listener.LocalEndpoint}/", MaxReplyBytes = 100_000 };
        lane.Send(call, answer => reply = answer);
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    lane.RunCallbacks();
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
        stream.Write("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n"u8);
        try
        {
            while (true)
                stream.Write(Nothing);
        }
        catch (IOException) { }
    }
}
