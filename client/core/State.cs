namespace Korvo.Core;

/// <summary>One state of a <see cref="StateMachine{TState}"/>.</summary>
public abstract class State<TState> : IDisposable
    where TState : State<TState>
{
    public StateMachine<TState> StateMachine { get; private set; }

    internal void SetStateMachine(StateMachine<TState> stateMachine) => StateMachine = stateMachine;

    /// <summary>The machine names this state already; <paramref name="prevState"/> is null the first time.</summary>
    public virtual void OnEnter(TState prevState, object arg) { }

    /// <summary>The machine still names this state.</summary>
    public virtual void OnExit(TState nextState) { }

    public virtual void Dispose() { }
}
