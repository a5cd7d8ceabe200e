/*
 * Send only queues the request; RunCallbacks later asks the function for the reply, applies the
 * call's size limit and output stream, and passes the result on.
 */
namespace Korvo.Engine;

/// <summary>Gets replies from a function instead of the network, one frame after the request.</summary>
public sealed class InlineHttpTransport(Func<HttpCall, HttpReply> answer) : IHttpTransport
{
    readonly Queue<(HttpCall Call, Action<HttpReply> OnReply)> _calls = [];

    public HttpCall Send(HttpCall call, Action<HttpReply> onReply)
    {
        _calls.Enqueue((call, onReply));
        return call;
    }

    public void RunCallbacks()
    {
        // The count is taken first, so a request sent by a callback waits for the next
        // RunCallbacks.
        for (int left = _calls.Count; left > 0; left--)
        {
            var (call, onReply) = _calls.Dequeue();
            if (!call.IsAborted)
                Faults.RunSafely(() => onReply(GetReply(call)));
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
            // A function that throws thus simulates a failed connection: status 0 and the
            // exception's message.
            return HttpReply.CreateNoReplyError(e.Message);
        }

        int length = reply.Body?.Length ?? 0;
        if (length > call.MaxReplyBytes)
            return HttpReply.CreateTooLongError(reply.Status, call);
        call.ReceivedBytes = length;
        call.TotalBytes = length;

        // A 404 reply, for example, keeps its body in memory and leaves the stream untouched.
        bool toStream = call.OutputStream != null && reply.IsSuccess;
        if (!toStream)
            return reply;
        call.OutputStream.Write(reply.Body);
        return reply with { Body = null };
    }

    public void Dispose() => _calls.Clear();
}
