namespace Korvo.Tests.Core;

using Korvo.Core;

public class StateMachineTests
{
    static readonly List<string> Log = [];

    abstract class Door : State<Door>
    {
        public override void OnEnter(Door prevState, object arg) =>
            Log.Add($"{prevState?.GetType().Name}>{StateMachine.CurrentState.GetType().Name} {arg}");

        public override void OnExit(Door nextState) =>
            Log.Add($"exit {StateMachine.CurrentState.GetType().Name}>{nextState.GetType().Name}");

        public override void Dispose() => Log.Add("dispose " + GetType().Name);
    }

    sealed class Open : Door;

    sealed class Closed : Door;

    sealed class Locked : Door;

    [Fact]
    public void States_are_notified_when_they_are_entered_left_or_disposed()
    {
        Log.Clear();
        var machine = new StateMachine<Door>();
        machine.Init([new Open(), new Closed()]);
        machine.SetState<Open>(1);
        machine.SetState<Open>(2); // Ignored, because the door is already open.
        machine.SetState<Closed>();
        Assert.Equal(
            "Unknown state with type Locked",
            Assert.Throws<InvalidOperationException>(() => machine.SetState<Locked>()).Message
        );
        Assert.IsType<Closed>(machine.CurrentState);
        machine.Dispose();
        Assert.Equal([">Open 1", "exit Open>Closed", "Open>Closed ", "dispose Open", "dispose Closed"], Log);
    }
}
