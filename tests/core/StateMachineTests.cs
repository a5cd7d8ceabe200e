/*
 * Drives a StateMachine through small door states that write each callback to a shared log. The
 * constructor registers Open and Closed with Init, which has to come before SetState, and leaves
 * out Locked to have an unknown state. The tests then compare the log to check the order of
 * callbacks, not just the final state.
 */
namespace Korvo.Tests.Core;

using Korvo.Core;

public class StateMachineTests
{
    /// <summary>
    /// Static because the nested states have no reference to the test instance. It outlives a test,
    /// so the constructor has to clear it.
    /// </summary>
    static readonly List<string> Log = [];

    abstract class Door : State<Door>
    {
        /// <summary>
        /// Read from the machine rather than from this object, so the log shows when CurrentState
        /// switches: after OnExit and before OnEnter.
        /// </summary>
        string Current => StateMachine.CurrentState.GetType().Name;

        public override void OnEnter(Door previous, object argument) =>
            Log.Add($"now {Current}, was {previous?.GetType().Name ?? "nothing"}, argument {argument ?? "none"}");

        public override void OnExit(Door next) => Log.Add($"still {Current}, next {next.GetType().Name}");

        public override void Dispose() => Log.Add($"{GetType().Name} disposed");
    }

    sealed class Open : Door;

    sealed class Closed : Door;

    sealed class Locked : Door;

    readonly StateMachine<Door> _door = new();

    public StateMachineTests()
    {
        Log.Clear();
        _door.Init([new Open(), new Closed()]);
    }

    [Fact]
    public void States_are_notified_when_they_are_entered_or_left()
    {
        _door.SetState<Open>("key");
        _door.SetState<Closed>();
        Assert.Equal(
            ["now Open, was nothing, argument key", "still Open, next Closed", "now Closed, was Open, argument none"],
            Log
        );
    }

    [Fact]
    public void Entering_the_current_state_again_is_ignored()
    {
        _door.SetState<Open>("key");
        Log.Clear();

        _door.SetState<Open>("another key");
        Assert.Empty(Log);
    }

    [Fact]
    public void An_unknown_state_is_refused()
    {
        _door.SetState<Closed>();
        Log.Clear();

        var error = Assert.Throws<InvalidOperationException>(() => _door.SetState<Locked>());
        Assert.Equal("Unknown state with type Locked", error.Message);
        // The type is checked before the current state is left: Closed stays current and gets no
        // OnExit call.
        Assert.IsType<Closed>(_door.CurrentState);
        Assert.Empty(Log);
    }

    [Fact]
    public void Disposing_the_machine_disposes_all_states()
    {
        _door.SetState<Closed>();
        Log.Clear();

        _door.Dispose();
        Assert.Equal(["Open disposed", "Closed disposed"], Log);
    }
}
