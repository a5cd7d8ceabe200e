namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Sends messages between parts of the interface, by name. It is connected to the navigation graph: a message can open
/// another screen, and the events of the graph arrive here as messages.
/// </summary>
public sealed class UIMessenger
{
    readonly Dictionary<string, object> _subscriptions = [];

    // The event that is just being sent to the graph. It also arrives here, through the same channel, and must not be
    // delivered again. There are several if a handler sends another one.
    readonly List<string> _skipNextGameEventMessage = [];

    // These handlers are never removed. A restart of the game clears the channel.
    public UIMessenger()
    {
        Channel.AddHandler<GameEventMessage>(GameEventCallback);
        Channel.AddHandler<CreateViewEvent>(CreateViewCallback);
    }

    public UIEventSubscription<UIMessage> Subscribe(string messageName, Action<UIMessage> action) =>
        Subscribe<UIMessage>(messageName, action);

    /// <summary>Returns null and changes nothing if the same handler is subscribed already.</summary>
    /// <exception cref="InvalidCastException">The name belongs to another type of message.</exception>
    public UIEventSubscription<T> Subscribe<T>(string messageName, Action<T> action)
        where T : UIMessage
    {
        if (FindHandlers<T>(messageName) is not { } handlers)
        {
            handlers = new() { SkipsRemovedHandlers = true };
            _subscriptions[messageName] = handlers;
        }
        return handlers.Add(action) ? new(action, this, messageName) : null;
    }

    public void Unsubscribe(string messageName, Action<UIMessage> handler) =>
        Unsubscribe<UIMessage>(messageName, handler);

    public void Unsubscribe<T>(string messageName, Action<T> handler)
        where T : UIMessage => FindHandlers<T>(messageName)?.Remove(handler);

    /// <summary>Sends "Name", or "Name@one;two" with parameters.</summary>
    public void Raise(string message) => RaiseEvent(new UIMessage(message));

    /// <summary>
    /// If the message has a class of its own, use the other overload. It finds the handlers for that class.
    /// </summary>
    public void RaiseEvent(UIMessage eventData) => RaiseEvent(eventData, isRaiseInGraph: true);

    /// <summary>Calls the subscribers first, and then sends the message to the navigation graph.</summary>
    public void RaiseEvent<T>(T eventData, bool isRaiseInGraph)
        where T : UIMessage
    {
        CallHandlers(eventData);
        if (isRaiseInGraph)
            RaiseInGraph(eventData.EventName); // The name with all parameters.
    }

    void RaiseInGraph(string eventName)
    {
        _skipNextGameEventMessage.Add(eventName);
        GameEventMessage.SendEvent(eventName);
    }

    public void GameEventCallback(GameEventMessage message)
    {
        if (!_skipNextGameEventMessage.Remove(message.EventName))
            CallHandlers(new UIMessage(message));
    }

    void CreateViewCallback(CreateViewEvent message) => CallHandlers(new CreateViewEventDecorator(message));

    void CallHandlers<T>(T message)
        where T : UIMessage => FindHandlers<T>(message.MessageName)?.Invoke(in message);

    HandlerList<T> FindHandlers<T>(string messageName) =>
        _subscriptions.TryGetValue(messageName, out object handlers) ? (HandlerList<T>)handlers : null;

    /// <summary>Ends one subscription when disposed.</summary>
    public sealed class UIEventSubscription<T> : IDisposable
        where T : UIMessage
    {
        readonly UIMessenger _messenger;
        readonly string _messageName;
        bool _disposed;

        internal UIEventSubscription(Action<T> action, UIMessenger messenger, string messageName)
        {
            Action = action;
            _messenger = messenger;
            _messageName = messageName;
        }

        public Action<T> Action { get; }

        public void Dispose()
        {
            if (!_disposed)
                _messenger.Unsubscribe(_messageName, Action);
            _disposed = true;
        }
    }
}
