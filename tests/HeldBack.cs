namespace Korvo.Tests;

using Korvo.Engine;

/// <summary>Sends what it is given, and hands no answer over until the real lane is put back.</summary>
public sealed class HeldBack(IHttpLane real) : IHttpLane
{
    public HttpCall Send(HttpCall call, Action<HttpReply> done) => real.Send(call, done);

    public void Deliver() { }

    public void Dispose() { }
}
