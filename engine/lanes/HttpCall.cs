namespace Korvo.Engine;

/// <summary>One HTTP request, and the handle to follow or abort it.</summary>
public sealed class HttpCall
{
    public string Method = "GET";
    public string Url;
    public string ContentType = "application/json";
    public byte[] Body;
    public readonly List<(string Name, string Value)> Headers = [];
    public TimeSpan Timeout = TimeSpan.FromSeconds(30);

    /// <summary>
    /// Where the answer's body goes instead of into memory; the lane appends to it and leaves it open.
    /// </summary>
    public Stream Into;

    /// <summary>In bytes. An answer that has more of them is none: nothing says that it would ever end.</summary>
    public long Most = 16 << 20;

    /// <summary>Bytes received so far.</summary>
    public long Received;

    /// <summary>Bytes in all; 0 while unknown.</summary>
    public long Total;

    internal readonly CancellationTokenSource Cancel = new();
    readonly int _life = _lives;
    static int _lives;

    public float Progress => Total > 0 ? (float)Received / Total : 0;

    /// <summary>Nobody waits for the answer any more; so it is with all that was asked before a restart.</summary>
    public bool IsAborted => Cancel.IsCancellationRequested || _life != _lives;

    /// <summary>Ends the request; its callback will not run.</summary>
    public void Abort() => Cancel.Cancel();

    internal static void Reset() => _lives++;
}
