namespace Korvo.Core;

/// <summary>One state of a <see cref="StateMachine{TState}"/>.</summary>
public abstract class State<TState> : IDisposable
    where TState : State<TState>
{
    [Unused]
    public StateMachine<TState> StateMachine { get; private set; }

    [Unused]
    internal void SetStateMachine(StateMachine<TState> stateMachine) => StateMachine = stateMachine;

    /// <summary>Called after the change to this state. <paramref name="prevState"/> is null the first time.</summary>
    [Unused]
    public virtual void OnEnter(TState prevState, object arg) { }

    /// <summary>Called before the change to another state.</summary>
    [Unused]
    public virtual void OnExit(TState nextState) { }

    public virtual void Dispose() { }
}
