namespace Korvo.UI;

using Korvo.Core;

/// <summary>The interface's bus: carries messages by name between windows, services and start-up steps.</summary>
public sealed class UIMessenger
{
    readonly Dictionary<string, object> _subscriptions = [];

    /// <summary>Returns null, and changes nothing, when the same method of the same owner is subscribed to this name already.</summary>
    public IDisposable Subscribe(string messageName, Action<UIMessage> action) => Subscribe<UIMessage>(messageName, action);

    public IDisposable Subscribe<T>(string messageName, Action<T> action) where T : UIMessage
    {
        if (!_subscriptions.TryGetValue(messageName, out object handlers)) _subscriptions[messageName] = handlers = new HandlerList<T>();
        return ((HandlerList<T>)handlers).Add(action, atFront: false);
    }

    public void Unsubscribe(string messageName, Action<UIMessage> handler) => Unsubscribe<UIMessage>(messageName, handler);

    public void Unsubscribe<T>(string messageName, Action<T> handler) where T : UIMessage
    {
        if (_subscriptions.TryGetValue(messageName, out object handlers)) ((HandlerList<T>)handlers).Remove(handler);
    }

    public void RaiseEvent<T>(T eventData) where T : UIMessage
    {
        if (_subscriptions.TryGetValue(eventData.MessageName, out object handlers)) ((HandlerList<T>)handlers).Call(in eventData);
    }
}
