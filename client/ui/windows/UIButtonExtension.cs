namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Changes the events that a button sends to the navigation.</summary>
public static class UIButtonExtension
{
    public static string GetEventName(string eventName, IEnumerable<string> eventData) =>
        eventName + UIEvents.EVENT_SEPARATOR + string.Join(UIEvents.EVENT_DATA_SEPARATOR, eventData ?? []);

    /// <summary>
    /// Adds an event, and returns it in the form that <see cref="RemoveEvent"/> needs; an empty string if there is no
    /// button.
    /// </summary>
    public static string ClickAttachEvent(this NavButton button, string eventName, IEnumerable<string> eventData) =>
        AddEvent(button.OrNull()?.ClickEvents, eventName, eventData);

    /// <inheritdoc cref="ClickAttachEvent"/>
    public static string PushAttachEvent(this NavButton button, string eventName, IEnumerable<string> eventData) =>
        AddEvent(button.OrNull()?.PressEvents, eventName, eventData);

    static string AddEvent(List<string> events, string eventName, IEnumerable<string> eventData)
    {
        if (events == null) // There is no button.
            return "";
        events.Add(GetEventName(eventName, eventData));
        return events[^1];
    }

    /// <summary>Removes an event that is sent when the button is clicked. Events for a press stay.</summary>
    [Unused]
    public static void RemoveEvent(this NavButton button, string eventName) =>
        button.OrNull()?.ClickEvents.Remove(eventName);
}
