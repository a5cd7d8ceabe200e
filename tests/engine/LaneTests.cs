/*
 * Checks two lanes that bring results back to the caller: an inline socket lane and a threaded
 * worker lane. Both hold results until Deliver is called, so the tests alternate between causing
 * something and delivering it, and look at what the listeners or callbacks have recorded.
 */
namespace Korvo.Tests.Engine;

using Korvo.Engine;

public class LaneTests
{
    sealed class Listener : ISocketListener
    {
        public readonly List<string> Heard = [];

        public void Opened() => Heard.Add("open");

        public void Received(string text) => Heard.Add(text);

        public void Closed(string error) => Heard.Add("closed " + error);
    }

    [Fact]
    public void An_inline_socket_hands_over_only_when_turned_and_closes_once()
    {
        var peer = new Listener();
        var client = new Listener();
        InlineSocketLane.Link link = null;
        var lane = new InlineSocketLane(
            (_, l) =>
            {
                link = l;
                return peer;
            }
        );

        var socket = lane.Open("ws://peer", client);
        socket.Send("hello");
        // Neither opening nor sending reaches the peer before the first Deliver.
        Assert.Empty(peer.Heard);

        lane.Deliver();
        link.Reply("hi");
        Assert.Equal(["open", "hello"], peer.Heard);
        // The reply came after that Deliver, so the client hears it only in the next one.
        Assert.Equal(["open"], client.Heard);

        lane.Deliver();
        link.Cut("cable");
        lane.Deliver();
        // Another turn after the cut must not report the closing a second time.
        lane.Deliver();
        Assert.Equal(["open", "hi", "closed cable"], client.Heard);
    }

    [Fact]
    public void A_refused_connection_is_heard_as_closed()
    {
        var client = new Listener();
        // Returning null instead of a listener refuses the connection.
        var lane = new InlineSocketLane((_, _) => null);
        lane.Open("ws://nobody", client);
        lane.Deliver();
        Assert.Equal(["closed connection refused"], client.Heard);
    }

    [Fact]
    public void The_worker_brings_results_and_failures_back_in_order()
    {
        using var lane = new ThreadedWorkerLane();
        var results = new List<string>();
        lane.Run(() => 1, (n, _) => results.Add("" + n));
        lane.Run<int>(() => throw new InvalidDataException("bad"), (_, e) => results.Add(e.Message));
        lane.Run(() => 3, (n, _) => results.Add("" + n));
        // The work finishes in its own time, so the test delivers repeatedly until three callbacks
        // have run, or gives up after 10 seconds.
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    lane.Deliver();
                    return results.Count == 3;
                },
                10_000
            )
        );
        Assert.Equal(["1", "bad", "3"], results);
    }
}
