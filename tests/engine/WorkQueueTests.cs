/*
 * Checks how a socket transport and a work queue hand their results back when the caller asks for
 * them. The socket test records each event as text in a listener on either side, so order and
 * repetition show in one list. The queue test mixes a failing job with two that succeed and polls
 * until the three callbacks have run.
 */
namespace Korvo.Tests.Engine;

using Korvo.Engine;

public class WorkQueueTests
{
    sealed class Listener : ISocketListener
    {
        public readonly List<string> Events = [];

        public void OnOpened() => Events.Add("open");

        public void OnReceived(string text) => Events.Add(text);

        public void OnClosed(string error) => Events.Add("closed " + error);
    }

    [Fact]
    public void An_inline_socket_delivers_messages_only_on_request_and_closes_once()
    {
        var peer = new Listener();
        var client = new Listener();
        InlineSocketTransport.InlineSocket peerSocket = null;
        var transport = new InlineSocketTransport(
            (_, opened) =>
            {
                peerSocket = opened;
                return peer;
            }
        );

        var clientSocket = transport.Open("ws://peer", client);
        clientSocket.Send("hello");
        Assert.Empty(peer.Events);

        // Brings the opening and "hello" to the peer. "hi" is sent afterwards, so the client still
        // has nothing but "open".
        transport.DeliverMessages();
        peerSocket.SendToClient("hi");
        Assert.Equal(["open", "hello"], peer.Events);
        Assert.Equal(["open"], client.Events);

        transport.DeliverMessages();
        peerSocket.Abort("cable");
        // The second call must add nothing, or "closed cable" would be listed twice.
        transport.DeliverMessages();
        transport.DeliverMessages();
        Assert.Equal(["open", "hi", "closed cable"], client.Events);
    }

    [Fact]
    public void A_refused_connection_is_reported_as_closed()
    {
        var client = new Listener();
        var transport = new InlineSocketTransport((_, _) => null); // Nobody accepts the connection.
        transport.Open("ws://nobody", client);
        transport.DeliverMessages();
        Assert.Equal(["closed connection refused"], client.Events);
    }

    [Fact]
    public void The_work_queue_returns_results_and_errors_in_order()
    {
        using var queue = new ThreadedWorkQueue();
        var results = new List<string>();
        queue.Enqueue(() => 1, (n, _) => results.Add("" + n));
        // The type argument is spelled out because a lambda that just throws gives the compiler no
        // result type to infer.
        queue.Enqueue<int>(() => throw new InvalidDataException("bad"), (_, e) => results.Add(e.Message));
        queue.Enqueue(() => 3, (n, _) => results.Add("" + n));
        // SpinUntil evaluates the condition on this thread, so the polling itself runs the
        // callbacks. After ten seconds it returns false and the test fails instead of hanging.
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    queue.RunCallbacks();
                    return results.Count == 3;
                },
                10_000
            )
        );
        Assert.Equal(["1", "bad", "3"], results);
    }
}
