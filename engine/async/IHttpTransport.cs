namespace Korvo.Engine;

/// <summary>Sends HTTP requests, and passes the replies to callbacks on the main thread.</summary>
public interface IHttpTransport : IDisposable
{
    /// <summary>
    /// Starts a request and returns it. The callback is called once, in a later frame on the main thread, also after an
    /// error. It is not called if the request is aborted.
    /// </summary>
    HttpCall Send(HttpCall call, Action<HttpReply> onReply);

    void RunCallbacks();
}
