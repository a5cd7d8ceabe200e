/*
 * Answers HTTP calls without a thread of its own: Send only queues a call, and a later Deliver
 * runs the answer function and passes the reply to the callback, so no callback runs inside Send.
 */
namespace Korvo.Engine;

/// <summary>Gets replies from a function instead of the network, one frame after the request.</summary>
public sealed class InlineHttpLane(Func<HttpCall, HttpReply> answer) : IHttpLane
{
    readonly Queue<(HttpCall Call, Action<HttpReply> Done)> _calls = [];

    public HttpCall Send(HttpCall call, Action<HttpReply> done)
    {
        _calls.Enqueue((call, done));
        return call;
    }

    public void Deliver()
    {
        // Counts the calls first, so that one sent by a callback waits for the next Deliver.
        for (int left = _calls.Count; left > 0; left--)
        {
            var (call, done) = _calls.Dequeue();
            if (call.IsAborted)
                continue;
            Faults.Guard(() => done(Answer(call)));
        }
    }

    HttpReply Answer(HttpCall call)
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
        // Without a body the length is null, which is not greater than the limit, so such a reply
        // passes.
        if (reply.Body?.Length > call.Most)
            return HttpReply.TooLong(reply.Status, call);
        call.Received = reply.Body?.Length ?? 0;
        call.Total = call.Received;
        if (call.Into == null || !reply.IsSuccess)
            return reply;
        call.Into.Write(reply.Body);
        return reply with { Body = null };
    }

    public void Dispose() => _calls.Clear();
}
