namespace Korvo.Battle.BattleUnit;

using Korvo.Core;
using Korvo.Engine;

/// <summary>One kind of event of a fighter's clips, for whoever wants to hear it.</summary>
public sealed class AnimationEvents<T>
{
    readonly HandlerList<T> _handlers = new();

    public IDisposable Subscribe(Action<T> handler) => EventSubscription<T>.To(_handlers, handler);

    internal void Raise(T argument) => _handlers.Call(in argument);
}
