namespace Korvo.Engine;

/// <summary>Sends HTTP requests and answers on the main thread.</summary>
public interface IHttpLane : IDisposable
{
    /// <summary>
    /// Starts a request; <paramref name="done"/> runs once, on the main thread in a later frame, whatever happens,
    /// unless the call is aborted.
    /// </summary>
    HttpCall Send(HttpCall call, Action<HttpReply> done);

    void Deliver();
}
