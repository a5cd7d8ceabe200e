namespace Korvo.Engine;

/// <summary>An HTTP request. It also reports the progress and can be aborted.</summary>
public sealed class HttpCall
{
    public string Method = "GET";
    public string Url;
    public string ContentType = "application/json";
    public byte[] Body;
    public readonly List<(string Name, string Value)> Headers = [];
    public TimeSpan Timeout = TimeSpan.FromSeconds(30);

    /// <summary>If set, the body of a successful reply is written to this stream and not kept in memory.</summary>
    public Stream OutputStream;

    /// <summary>The maximum size of the reply in bytes. A longer one is an error, because it might never end.</summary>
    public long MaxReplyBytes = 16 << 20;

    /// <summary>Bytes received so far.</summary>
    public long ReceivedBytes;

    /// <summary>The total number of bytes, or 0 if it is unknown.</summary>
    public long TotalBytes;

    internal readonly CancellationTokenSource Cancellation = new();
    readonly int _generation = _currentGeneration;
    static int _currentGeneration;

    public float Progress => TotalBytes > 0 ? (float)ReceivedBytes / TotalBytes : 0;

    /// <summary>True after <see cref="Abort"/>, and for all requests from before a restart of the game.</summary>
    public bool IsAborted => Cancellation.IsCancellationRequested || _generation != _currentGeneration;

    /// <summary>Cancels the request. Its callback is not called.</summary>
    public void Abort() => Cancellation.Cancel();

    internal static void Reset() => _currentGeneration++;
}
