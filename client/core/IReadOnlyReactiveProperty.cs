namespace Korvo.Core;

/// <summary>A value that can be read and observed, but not changed.</summary>
public interface IReadOnlyReactiveProperty<T> : IObservable<T>, IDisposable
{
    T Value { get; }

    [Unused]
    bool HasValue { get; }

    /// <summary>Calls the handler now, and after every change.</summary>
    IDisposable Subscribe(Action<T> handler);

    [Unused]
    void Unsubscribe(Action<T> handler);
}
