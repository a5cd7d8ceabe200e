namespace Korvo.Engine;

/// <summary>Sends HTTP requests and answers on the main thread.</summary>
public interface IHttpLane : IDisposable
{
    /// <summary>
    /// Starts a request; <paramref name="done"/> runs once, on the main thread in a later frame, whatever happens, unless the call is aborted.
    /// </summary>
    HttpCall Send(HttpCall call, Action<HttpReply> done);

    void Deliver();
}

/// <summary>One HTTP request, and the handle to follow or abort it.</summary>
public sealed class HttpCall
{
    public string Method = "GET", Url, ContentType = "application/json";
    public byte[] Body;
    public readonly List<(string Name, string Value)> Headers = [];
    public TimeSpan Timeout = TimeSpan.FromSeconds(30);
    /// <summary>Where the answer's body goes instead of into memory; the lane appends to it and leaves it open.</summary>
    public Stream Into;
    /// <summary>Bytes received so far, and in all (0 while unknown).</summary>
    public long Received, Total;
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

/// <summary>How an HTTP request ended: a status and body, or the reason why there is none.</summary>
public sealed record HttpReply(int Status, byte[] Body, string Error = null)
{
    public bool IsSuccess => Error == null && Status is >= 200 and < 300;
    /// <summary>Why there is no answer to use; empty after a success.</summary>
    public string Problem => IsSuccess ? "" : Error ?? $"HTTP status {Status}";
    public string Text => Body == null ? "" : System.Text.Encoding.UTF8.GetString(Body);
}
