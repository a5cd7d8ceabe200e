/*
 * Checks how UIMessenger delivers messages to subscribers by name, and how it exchanges them with
 * the graph over the static Channel. Each test runs on a new instance with its own game and
 * messenger. Two lists record the outcome: _messages holds what subscribers received, as text
 * written by OnMessage, and _eventsInGraph holds the names of the events that went out on the
 * channel.
 */
namespace Korvo.Tests.UI;

using Korvo.Engine;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class UIMessengerTests : IDisposable
{
    readonly Game _game = new();
    readonly UIMessenger _bus = new();
    readonly List<string> _messages = [];
    readonly List<string> _eventsInGraph = [];

    /// <summary>
    /// The tests compare this list before they send graph events of their own, so that it shows
    /// only what the messenger forwarded.
    /// </summary>
    public UIMessengerTests() => Channel.AddHandler<GameEventMessage>(e => _eventsInGraph.Add(e.EventName));

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// An empty parameter is written as "-", so that one empty parameter, "Open(-)", differs from
    /// none, "Open()". Parameters must not be null here, which is why the test for null uses its
    /// own handler.
    /// </summary>
    void OnMessage(UIMessage m) =>
        _messages.Add($"{m.MessageName}({string.Join("|", m.Parameters.Select(p => p == "" ? "-" : p))})");

    /// <summary>
    /// The name ends at the first "@", and ";" separates the parameters. A later "@" is part of its
    /// parameter, so "Open@a;;b@c" gives "a", an empty one and "b@c".
    /// </summary>
    [Theory]
    [InlineData("Open", "Open()")]
    [InlineData("Open@", "Open(-)")] // One empty parameter.
    [InlineData("Open@a;;b@c", "Open(a|-|b@c)")]
    public void A_message_reaches_subscribers_once_whether_raised_here_or_by_the_graph(string text, string received)
    {
        _bus.Subscribe("Open", OnMessage);
        _bus.Raise(text);
        // A second entry would mean that the forwarded event had come back from the channel and
        // been delivered again.
        Assert.Equal([received], _messages);
        Assert.Equal([text], _eventsInGraph); // It was also forwarded.

        GameEventMessage.SendEvent(text); // As the graph does.
        Assert.Equal([received, received], _messages);
    }

    [Fact]
    public void A_message_can_be_raised_without_forwarding_it_to_the_graph()
    {
        _bus.Subscribe("Open", OnMessage);
        _bus.RaiseEvent(new UIMessage("Open"), isRaiseInGraph: false);
        Assert.Equal(["Open()"], _messages);
        Assert.Empty(_eventsInGraph);

        // The graph sends forwarded messages back, and the messenger ignores these. This one was not forwarded, so an
        // event with its name comes from the graph itself.
        GameEventMessage.SendEvent("Open");
        // Parameters in the name of a graph event are split in the same way as in Raise.
        GameEventMessage.SendEvent("Open@x");
        Assert.Equal(["Open()", "Open()", "Open(x)"], _messages);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_message_can_have_null_instead_of_parameters(bool isForwarded)
    {
        UIMessage received = null;
        _bus.Subscribe("Open", message => received = message);
        _bus.RaiseEvent(new UIMessage("Open", null), isRaiseInGraph: isForwarded);
        Assert.Null(received.Parameters);
        // With null parameters, the forwarded name is the bare "Open", without an "@".
        Assert.Equal(isForwarded ? ["Open"] : [], _eventsInGraph);
    }

    [Fact]
    public void Handlers_can_subscribe_and_unsubscribe_during_delivery()
    {
        int callsOfReplacement = 0;
        _bus.Subscribe("Open", ReplaceItself);
        // Both delegates have the same target and method and are therefore equal. This is how a
        // duplicate is recognised, and how Unsubscribe finds the handler below.
        Assert.Null(_bus.Subscribe("Open", ReplaceItself)); // It is subscribed already.
        _bus.Subscribe("Open", OnMessage);

        _bus.Raise("Open");
        // OnMessage must still get this message, although the handler before it removed itself
        // during the delivery.
        Assert.Single(_messages);
        Assert.Equal(0, callsOfReplacement); // It waits for the next message.

        _bus.Raise("Open");
        Assert.Equal(2, _messages.Count);
        Assert.Equal(1, callsOfReplacement);

        void ReplaceItself(UIMessage m)
        {
            _bus.Unsubscribe("Open", ReplaceItself);
            _bus.Subscribe("Open", _ => callsOfReplacement++);
        }
    }

    [Fact]
    public void Disposing_a_subscription_twice_removes_its_handler_only_once()
    {
        var subscription = _bus.Subscribe("Open", OnMessage);
        subscription.Dispose();
        Assert.NotNull(_bus.Subscribe("Open", OnMessage)); // Null would mean that it was still subscribed.

        subscription.Dispose(); // Has no effect on the new subscription.
        _bus.Raise("Open");
        Assert.Single(_messages);
    }

    [Fact]
    public void A_handler_that_unsubscribes_the_next_one_does_not_skip_others()
    {
        _bus.Subscribe("Open", Leave);
        _bus.Subscribe("Open", Next);
        _bus.Subscribe("Open", OnMessage);
        _bus.Raise("Open");
        // "next" must be missing, since its handler was removed before its turn, and OnMessage
        // must not be skipped when the two handlers before it disappear.
        Assert.Equal(["Open()"], _messages);

        void Next(UIMessage m) => _messages.Add("next");
        void Leave(UIMessage m)
        {
            _bus.Unsubscribe("Open", Leave);
            _bus.Unsubscribe("Open", Next);
        }
    }

    [Fact]
    public void A_CreateViewEvent_reaches_its_subscribers_but_not_the_graph()
    {
        var createdViews = new List<string>();
        // The event is sent on the channel as a plain CreateViewEvent, and reaches the subscriber
        // wrapped in a decorator, under the name "CreateViewEvent".
        _bus.Subscribe<CreateViewEventDecorator>("CreateViewEvent", m => createdViews.Add(m.ViewEvent.Name));
        Channel.Send(new CreateViewEvent("ShopView", ""));
        Assert.Equal(["ShopView"], createdViews);
        Assert.Empty(_eventsInGraph);
    }

    [Fact]
    public void All_handlers_of_a_message_must_expect_the_same_type()
    {
        _bus.Subscribe<CreateViewEventDecorator>("CreateViewEvent", _ => { });
        // The mismatch is reported when subscribing, and not only when a message arrives.
        Assert.Throws<InvalidCastException>(() => _bus.Subscribe<UIMessage>("CreateViewEvent", _ => { }));
    }
}
