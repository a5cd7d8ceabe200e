namespace Korvo.Core;

using Korvo.Logging;

/// <summary>
/// Nothing uses it yet. Switches between the states of a feature, each of which is a class of its own.
/// </summary>
[Unused]
public class StateMachine<TState> : IDisposable
    where TState : State<TState>
{
    Dictionary<Type, TState> _states = [];

    public TState CurrentState { get; private set; }

    public void Init(IReadOnlyCollection<TState> states)
    {
        _states = new(states.Count);
        foreach (var state in states)
        {
            state.SetStateMachine(this);
            _states.Add(state.GetType(), state);
        }
    }

    /// <exception cref="InvalidOperationException">The machine has no such state.</exception>
    public void SetState<T>(object parameter = null)
        where T : TState
    {
        if (!_states.TryGetValue(typeof(T), out var target))
            throw new InvalidOperationException("Unknown state with type " + typeof(T).Name);
        if (CurrentState == target)
        {
            EngineConsole.WriteError(
                $"Trying to change state from {CurrentState.GetType().Name} to the same({target.GetType().Name})"
            );
            return;
        }
        CurrentState?.OnExit(target);
        var previous = CurrentState;
        CurrentState = target;
        target.OnEnter(previous, parameter);
    }

    public void Dispose()
    {
        foreach (var state in _states.Values)
            state.Dispose();
    }

    protected static void Log(string message) => EngineConsole.Write(message);
}
