namespace Korvo.Tests;

using Korvo.Engine;

/// <summary>Sends requests, but delivers no replies until the test restores the real transport.</summary>
public sealed class PausedHttpTransport(IHttpTransport innerTransport) : IHttpTransport
{
    public HttpCall Send(HttpCall call, Action<HttpReply> done) => innerTransport.Send(call, done);

    public void RunCallbacks() { }

    public void Dispose() { }
}
