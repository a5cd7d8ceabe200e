namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Extensions;

/// <summary>Lets a template run an action when a UI message arrives, while its window is shown.</summary>
public sealed class OnObjectMessageListener : Component
{
    [Authored("message"), RefersTo(RefersToAttribute.Message)]
    string _eventName;

    [Authored("does")]
    ActionList OnEventAction;
    UIMessenger _uiMessenger;
    bool _enabledStatus;

    [Inject]
    void Construct(UIMessenger uiMessenger)
    {
        _uiMessenger = uiMessenger;
        _uiMessenger.Subscribe(_eventName, OnEventReceived).AddTo(Object);
    }

    public void SetEnableStatus(bool isEnabled) => _enabledStatus = isEnabled;

    public void OnEventReceived(UIMessage message)
    {
        if (_enabledStatus)
            OnEventAction?.Invoke();
    }
}
