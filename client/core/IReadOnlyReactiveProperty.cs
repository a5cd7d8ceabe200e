namespace Korvo.Core;

/// <summary>A value that its holder can read and follow, but not change.</summary>
public interface IReadOnlyReactiveProperty<T> : IObservable<T>, IDisposable
{
    T Value { get; }

    [Unused]
    bool HasValue { get; }

    /// <summary>Calls the handler now and at every change.</summary>
    IDisposable Subscribe(Action<T> handler);

    [Unused]
    void Unsubscribe(Action<T> handler);
}
