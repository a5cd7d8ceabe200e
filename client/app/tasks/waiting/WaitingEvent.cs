namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.UI;

/// <summary>
/// Waits for a UI message. Ends at once if the message was raised between Init and the start of the task.
/// </summary>
public sealed class WaitingEvent(UIMessenger uiMessenger, GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    string _eventName;
    bool _isEventReceived;

    public override string[] TaskParameters => [_eventName];

    public WaitingEvent Init(string eventName)
    {
        _eventName = eventName;
        uiMessenger.Subscribe(eventName, OnEventReceived);
        return this;
    }

    public override void Start()
    {
        base.Start();
        if (_isEventReceived)
            TaskComplete();
    }

    public override void Dispose()
    {
        base.Dispose();
        uiMessenger.Unsubscribe(_eventName, OnEventReceived);
    }

    void OnEventReceived(UIMessage message)
    {
        _isEventReceived = true;
        Dispose(); // This can be the last task of a chain, which nobody else disposes.
        TaskComplete(); // Has no effect before the start.
    }
}
