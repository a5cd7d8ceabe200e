namespace Korvo.Tests.Engine;

using Korvo.Engine;

/// <summary>Serves a folder over HTTP, as slowly as a test wants, and with errors if needed.</summary>
public sealed class FakeContentServer(string folder) : IHttpTransport
{
    sealed record Download(HttpCall Call, Action<HttpReply> Done, byte[] Body, int Status)
    {
        public int Sent;
    }

    readonly List<Download> _downloads = [];

    public const string Address = "http://content.test";

    /// <summary>The number of bytes that each request receives per frame.</summary>
    public int BytesPerFrame = int.MaxValue;

    /// <summary>The number of bytes after which the connection breaks.</summary>
    public int DisconnectAfter = int.MaxValue;
    public bool SupportsRanges = true;

    /// <summary>If set, changes the body of each reply.</summary>
    public Func<byte[], byte[]> DamageBody;

    /// <summary>All requests, each with its file and the range that was requested.</summary>
    public readonly List<string> Requests = [];

    public HttpCall Send(HttpCall call, Action<HttpReply> done)
    {
        string path = new Uri(call.Url).AbsolutePath[1..];
        string range = call.Headers.Find(h => h.Name == "Range").Value;
        Requests.Add(path + (range == null ? "" : " " + range));
        string file = Path.Combine(folder, path);
        if (!File.Exists(file))
            _downloads.Add(new(call, done, [], 404));
        else
        {
            byte[] body = File.ReadAllBytes(file);
            if (DamageBody != null)
                body = DamageBody(body);
            bool isPart = SupportsRanges && range != null;
            _downloads.Add(
                new(call, done, isPart ? body[int.Parse(range["bytes=".Length..^1])..] : body, isPart ? 206 : 200)
            );
        }
        return call;
    }

    public void RunCallbacks()
    {
        _downloads.RemoveAll(d => d.Call.IsAborted);
        foreach (var d in _downloads.ToArray())
        {
            var reply = SendNextBytes(d);
            if (reply == null)
                continue;
            _downloads.Remove(d);
            d.Done(reply);
        }
    }

    HttpReply SendNextBytes(Download d)
    {
        int end = (int)Math.Min(Math.Min((long)d.Sent + BytesPerFrame, d.Body.Length), DisconnectAfter);
        d.Call.TotalBytes = d.Body.Length;
        try
        {
            d.Call.OutputStream?.Write(d.Body, d.Sent, end - d.Sent);
        }
        catch (IOException e)
        {
            return new(0, null, e.Message);
        }
        d.Sent = end;
        d.Call.ReceivedBytes = end;
        if (end == d.Body.Length)
            return new(d.Status, d.Call.OutputStream == null ? d.Body : null);
        return end == DisconnectAfter ? new(0, null, "connection lost") : null;
    }

    public void Dispose() => _downloads.Clear();
}
