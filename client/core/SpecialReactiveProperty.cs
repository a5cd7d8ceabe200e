namespace Korvo.Core;

using Korvo.Engine;

/// <summary>
/// Holds one value that others follow: models, storages and settings tell views of every change through it.
/// </summary>
public class SpecialReactiveProperty<T> : IReactiveProperty<T>
{
    readonly HandlerList<T> _subscriptions = new();
    T _value;

    public SpecialReactiveProperty() { }

    public SpecialReactiveProperty(T startValue) => _value = startValue;

    /// <summary>Writing an equal value tells nobody.</summary>
    public virtual T Value
    {
        get => _value;
        set
        {
            if (EqualityComparer<T>.Default.Equals(_value, value))
                return;
            _value = value;
            RaiseEvent();
        }
    }

    /// <summary>Whether the value differs from its type's default.</summary>
    public virtual bool HasValue => !EqualityComparer<T>.Default.Equals(_value, default);

    /// <summary>
    /// Calls the handler now and at every change. Returns null, and calls nothing, when it is subscribed already.
    /// </summary>
    public IDisposable Subscribe(Action<T> handler)
    {
        var subscription = OnlySubscribe(handler);
        if (subscription != null)
            handler(_value);
        return subscription;
    }

    /// <summary>Like <see cref="Subscribe(Action{T})"/>, without the call now.</summary>
    public IDisposable OnlySubscribe(Action<T> handler) => EventSubscription<T>.To(_subscriptions, handler);

    /// <summary>The observer receives values only, never an end or an error.</summary>
    public virtual IDisposable Subscribe(IObserver<T> observer) => Subscribe(observer.OnNext);

    public void Unsubscribe(Action<T> handler) => _subscriptions.Remove(handler);

    /// <summary>Tells everybody the value, changed or not: for values that change inside, such as lists.</summary>
    public void RaiseEvent() => _subscriptions.Call(in _value);

    /// <summary>Changes nothing: the value and its followers stay.</summary>
    public virtual void Dispose() { }
}
