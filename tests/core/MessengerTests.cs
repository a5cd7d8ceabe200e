/*
 * Checks which handlers GameMessenger calls, in which order, and what happens if the subscriptions
 * change during a call. The handlers A to D add their letters to _calls, and Raise returns the
 * letters of one call as a text, so "DABC" shows both order and selection. Through _onA and _onB,
 * a test changes the subscriptions while the signal is being delivered.
 */
namespace Korvo.Tests.Core;

using Korvo.Core;

public class MessengerTests
{
    class Signal(int number = 0) : IGameSignal
    {
        public readonly int Number = number;
    }

    sealed class DerivedSignal : Signal;

    readonly GameMessenger _bus = new();
    readonly List<string> _calls = [];

    // Each handler records its letter. A test can add another action.
    Action _onA = () => { };
    Action _onB = () => { };

    void A(Signal _)
    {
        _calls.Add("A");
        _onA();
    }

    void B(Signal _)
    {
        _calls.Add("B");
        _onB();
    }

    void C(Signal _) => _calls.Add("C");

    void D(Signal _) => _calls.Add("D");

    string Raise()
    {
        // Removes the letters of earlier calls, so the result covers this call only.
        _calls.Clear();
        _bus.RaiseEvent(new Signal());
        return string.Concat(_calls);
    }

    void SubscribeABC()
    {
        _bus.Subscribe<Signal>(A);
        _bus.Subscribe<Signal>(B);
        _bus.Subscribe<Signal>(C);
    }

    [Fact]
    public void Handlers_run_in_order_with_high_priority_first()
    {
        SubscribeABC();
        _bus.Subscribe<Signal>(D, highPriority: true);
        Assert.Equal("DABC", Raise());
    }

    [Fact]
    public void The_same_handler_can_be_subscribed_only_once()
    {
        Assert.NotNull(_bus.Subscribe<Signal>(A));
        _bus.Subscribe<Signal>(B);
        // A repeated subscription returns null and does not move the handler: A keeps its normal
        // priority and its place before B.
        Assert.Null(_bus.Subscribe<Signal>(A, highPriority: true));
        Assert.Equal("AB", Raise());

        _bus.Unsubscribe<Signal>(A);
        Assert.Equal("B", Raise());
    }

    [Fact]
    public void Only_handlers_of_the_declared_signal_type_are_called()
    {
        var received = new List<string>();
        // The handler must accept null, because the messenger passes on a null signal as it is.
        _bus.Subscribe<Signal>(s => received.Add("base " + (s?.Number.ToString() ?? "null")));
        _bus.Subscribe<DerivedSignal>(s => received.Add("derived"));
        _bus.RaiseEvent<Signal>(new DerivedSignal());
        // Here the type argument is inferred as DerivedSignal, so only the second handler runs.
        // The call before declares Signal and reaches only the first, although the object is the
        // same type.
        _bus.RaiseEvent(new DerivedSignal());
        _bus.RaiseEvent<Signal>(null);
        Assert.Equal(["base 0", "derived", "base null"], received);
    }

    [Fact]
    public void A_handler_can_unsubscribe_itself_or_another_during_a_call()
    {
        SubscribeABC();
        _onA = () => _bus.Unsubscribe<Signal>(A);
        Assert.Equal("ABC", Raise());

        // A is already gone. B now removes C before its turn, so C is not called even in this
        // round.
        _onB = () => _bus.Unsubscribe<Signal>(C);
        Assert.Equal("B", Raise());
    }

    [Fact]
    public void A_call_ends_if_a_handler_unsubscribes_itself_and_the_next()
    {
        SubscribeABC();
        _onA = () =>
        {
            _bus.Unsubscribe<Signal>(A);
            _bus.Unsubscribe<Signal>(B);
        };

        Assert.Equal("A", Raise()); // By design, C waits for the next call.
        Assert.Equal("C", Raise());
    }

    [Fact]
    public void A_handler_that_is_added_during_a_call_waits_for_the_next()
    {
        SubscribeABC();
        // This also runs in the second call, where D is already subscribed, so D still appears
        // only once.
        _onA = () => _bus.Subscribe<Signal>(D);
        Assert.Equal("ABC", Raise());
        Assert.Equal("ABCD", Raise());
    }

    [Fact]
    public void The_last_handler_is_still_called_if_it_is_removed_and_added_again_during_a_call()
    {
        SubscribeABC();
        _onA = () =>
        {
            // C was part of the call when it began, so removing and adding it does not make it
            // wait, unlike a handler that is new.
            _bus.Unsubscribe<Signal>(C);
            _bus.Subscribe<Signal>(C);
        };
        Assert.Equal("ABC", Raise());
    }

    [Fact]
    public void Disposing_a_subscription_twice_removes_its_handler_only_once()
    {
        var subscription = _bus.Subscribe<Signal>(A);
        subscription.Dispose();
        Assert.Equal("", Raise());

        // The same method is subscribed again. The used subscription must not remove this new one
        // when it is disposed a second time.
        _bus.Subscribe<Signal>(A);
        subscription.Dispose();
        Assert.Equal("A", Raise());
    }
}
