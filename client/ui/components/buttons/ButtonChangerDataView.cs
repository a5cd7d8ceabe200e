namespace Korvo.UI;

using System.Globalization;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// Reads from the data which parameter a button's event has, and what the button is called. Both have their own data
/// names, so the value of this view is not used.
/// </summary>
public sealed class ButtonChangerDataView : AbstractDataView
{
    public enum EventType
    {
        OnClick = 0,
        OnPush = 1,
    }

    NavButton _button;

    [Authored("on")]
    EventType _eventType;

    /// <summary>The event that the button sends, together with the parameter.</summary>
    [Authored("message"), RefersTo(RefersToAttribute.Message)]
    string _eventName;

    [Authored("parameter")]
    DataObject _eventParameterName;

    [Authored("buttonName")]
    DataObject _buttonType;
    string _lastAttachedEvent = "";

    [Unused]
    protected override bool IsDataFieldCanBeEmpty() => true;

    protected override void Created()
    {
        _button = _button.OrNull() ?? GetComponent<NavButton>();
        base.Created();
    }

    protected override void SetOutput(object obj)
    {
        var events = _eventType == EventType.OnPush ? _button.PressEvents : _button.ClickEvents;
        events.Remove(_lastAttachedEvent);
        _lastAttachedEvent = "";

        if (!string.IsNullOrEmpty(_eventName) && GetText(_eventParameterName) is { } parameter)
            AttachEvent(parameter);

        // The name appears in the log of clicks.
        if (GetText(_buttonType) is { } name)
            _button.Object.Name = name;
    }

    void AttachEvent(string parameter)
    {
        switch (_eventType)
        {
            case EventType.OnClick:
                _lastAttachedEvent = _button.ClickAttachEvent(_eventName, [parameter]);
                break;
            case EventType.OnPush:
                _lastAttachedEvent = _button.PushAttachEvent(_eventName, [parameter]);
                break;
            default:
                VantorLog.LogError(LogCategory.DATA_VIEW, "New event type!");
                break;
        }
    }

    /// <summary>Returns null if no data name is set, or if there is no value.</summary>
    string GetText(DataObject data) =>
        data is { Data: not "" } && GetData(data.Data) is { } value
            ? DataSubscriptions.GetText(value, CultureInfo.InvariantCulture)
            : null;
}
