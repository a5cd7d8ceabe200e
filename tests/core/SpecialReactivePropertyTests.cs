/*
 * Checks how SpecialReactiveProperty passes its value on to handlers. The handlers append what
 * they receive to _seen, and the tests compare the whole list, so the number and order of calls
 * count as well as the values. Subscribe calls the handler at once with the current value, while
 * OnlySubscribe waits for the next change.
 */
namespace Korvo.Tests.Core;

using Korvo.Core;

public class SpecialReactivePropertyTests
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so the list starts empty without
    /// being cleared.
    /// </summary>
    readonly List<string> _seen = [];

    void OnChanged(string value) => _seen.Add(value);

    [Fact]
    public void Subscribers_receive_the_current_value_and_each_change()
    {
        var level = new SpecialReactiveProperty<int>();
        var subscriptionOfA = level.Subscribe(value => _seen.Add("a" + value));
        level.OnlySubscribe(value => _seen.Add("b" + value));
        Assert.Equal(["a0"], _seen);

        level.Value = 0; // No change.
        level.Value = 5;
        Assert.Equal(["a0", "a5", "b5"], _seen);

        level.RaiseEvent();
        Assert.Equal(["a0", "a5", "b5", "a5", "b5"], _seen);

        level.Dispose(); // Has no effect: a property keeps its subscribers.
        subscriptionOfA.Dispose();
        level.Value = 6;
        Assert.Equal(["a0", "a5", "b5", "a5", "b5", "b6"], _seen);
    }

    [Fact]
    public void Subscribing_the_same_handler_twice_has_no_effect()
    {
        var name = new SpecialReactiveProperty<string>("x");
        Assert.NotNull(name.Subscribe(OnChanged));
        // Each use of OnChanged creates a new delegate, but delegates with the same target and
        // method are equal. That is how the second call is recognised as a duplicate and
        // Unsubscribe finds the handler. Two separate lambdas would not be equal.
        Assert.Null(name.Subscribe(OnChanged));
        name.Value = "y";
        name.Unsubscribe(OnChanged);
        name.Value = "z";
        Assert.Equal(["x", "y"], _seen);
    }

    [Fact]
    public void Setting_an_equal_value_notifies_nobody_and_the_default_is_no_value()
    {
        var speed = new SpecialReactiveProperty<float>(float.NaN);
        speed.OnlySubscribe(_ => OnChanged("changed"));
        // With the == operator NaN differs from itself, so this passes only if values are compared
        // in the manner of Equals.
        speed.Value = float.NaN;
        Assert.Empty(_seen);
        Assert.True(speed.HasValue);

        speed.Value = 0f;
        speed.Value = -0f;
        Assert.Single(_seen);
        Assert.False(speed.HasValue); // 0 is the default of a float, so it counts as no value.
    }

    [Fact]
    public void A_change_during_notification_reaches_all_handlers_with_the_newest_value()
    {
        var count = new SpecialReactiveProperty<int>();
        count.OnlySubscribe(value => _seen.Add("a" + value));
        count.OnlySubscribe(value =>
        {
            _seen.Add("b" + value);
            if (value == 1)
                count.Value = 2;
        });
        count.OnlySubscribe(value => _seen.Add("c" + value));

        // The nested change runs through a, b and c with 2 before c has seen 1. The outer round
        // then hands c the current value, so c gets 2 twice and never 1.
        count.Value = 1;
        // b starts a second notification. After that, the first one goes on with c.
        Assert.Equal(["a1", "b1", "a2", "b2", "c2", "c2"], _seen);
    }
}
