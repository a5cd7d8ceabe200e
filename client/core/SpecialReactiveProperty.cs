namespace Korvo.Core;

using Korvo.Engine;

/// <summary>A value that calls its subscribers after every change. Views use it to follow the models.</summary>
public class SpecialReactiveProperty<T> : IReactiveProperty<T>
{
    readonly HandlerList<T> _subscriptions = new();
    T _value;

    public SpecialReactiveProperty() { }

    public SpecialReactiveProperty(T startValue) => _value = startValue;

    /// <summary>The current value. Setting an equal value does not call the subscribers.</summary>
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

    /// <summary>Calls the handler now and after every change. Returns null if it is already subscribed.</summary>
    public IDisposable Subscribe(Action<T> handler)
    {
        var subscription = OnlySubscribe(handler);
        if (subscription != null)
            handler(_value);
        return subscription;
    }

    /// <summary>Calls the handler after every change, but not now.</summary>
    public IDisposable OnlySubscribe(Action<T> handler) => EventSubscription<T>.TryCreate(_subscriptions, handler);

    /// <summary>Passes values to the observer. OnError and OnCompleted are never called.</summary>
    public virtual IDisposable Subscribe(IObserver<T> observer) => Subscribe(observer.OnNext);

    public void Unsubscribe(Action<T> handler) => _subscriptions.Remove(handler);

    /// <summary>Calls all subscribers. Use it after a change inside the value, such as in a list.</summary>
    public void RaiseEvent() => _subscriptions.Invoke(in _value);

    /// <summary>Does nothing: a property keeps its value and its subscribers.</summary>
    public virtual void Dispose() { }
}
