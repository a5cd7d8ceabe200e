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

    /// <summary>If set, receives the body of a successful reply, which is then not kept in memory.</summary>
    public Stream Into;

    /// <summary>The maximum size of the reply in bytes. A longer one is an error, because it might never end.</summary>
    public long Most = 16 << 20;

    /// <summary>Bytes received so far.</summary>
    public long ReceivedBytes;

    /// <summary>The total number of bytes, or 0 if it is unknown.</summary>
    public long Total;

    internal readonly CancellationTokenSource Cancel = new();
    readonly int _generation = _currentGeneration;
    static int _currentGeneration;

    public float Progress => Total > 0 ? (float)ReceivedBytes / Total : 0;

    /// <summary>True after <see cref="Abort"/>, and for all requests from before a restart of the game.</summary>
    public bool IsAborted => Cancel.IsCancellationRequested || _generation != _currentGeneration;

    /// <summary>Cancels the request. Its callback is not called.</summary>
    public void Abort() => Cancel.Cancel();

    internal static void Reset() => _currentGeneration++;
}
