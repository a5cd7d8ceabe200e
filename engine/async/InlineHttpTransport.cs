namespace Korvo.Engine;

/// <summary>Gets replies from a function instead of the network, one frame after the request.</summary>
public sealed class InlineHttpTransport(Func<HttpCall, HttpReply> answer) : IHttpTransport
{
    readonly Queue<(HttpCall Call, Action<HttpReply> Done)> _calls = [];

    public HttpCall Send(HttpCall call, Action<HttpReply> onReply)
    {
        _calls.Enqueue((call, onReply));
        return call;
    }

    public void RunCallbacks()
    {
        for (int left = _calls.Count; left > 0; left--)
        {
            var (call, done) = _calls.Dequeue();
            if (call.IsAborted)
                continue;
            Faults.RunSafely(() => done(GetReply(call)));
        }
    }

    HttpReply GetReply(HttpCall call)
    {
        HttpReply reply;
        try
        {
            reply = answer(call);
        }
        catch (Exception e)
        {
            return new HttpReply(0, null, e.Message);
        }
        if (reply.Body?.Length > call.MaxReplyBytes)
            return HttpReply.CreateTooLongError(reply.Status, call);
        call.ReceivedBytes = reply.Body?.Length ?? 0;
        call.TotalBytes = call.ReceivedBytes;
        if (call.OutputStream == null || !reply.IsSuccess)
            return reply;
        call.OutputStream.Write(reply.Body);
        return reply with { Body = null };
    }

    public void Dispose() => _calls.Clear();
}
