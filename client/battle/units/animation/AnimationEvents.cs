namespace Korvo.Battle.BattleUnit;

using Korvo.Core;
using Korvo.Engine;

/// <summary>An event in the animation clips of a unit, to which code can subscribe.</summary>
public sealed class AnimationEvents<T>
{
    readonly HandlerList<T> _handlers = new();

    public IDisposable Subscribe(Action<T> handler) => EventSubscription<T>.TryCreate(_handlers, handler);

    internal void Raise(T argument) => _handlers.Invoke(in argument);
}
