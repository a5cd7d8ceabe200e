namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Lets code decide which events a button sends to the navigation.</summary>
public static class UIButtonExtension
{
    public static string GetEventName(string eventName, IEnumerable<string> eventData) =>
        eventName + UIEvents.EVENT_SEPARATOR + string.Join(UIEvents.EVENT_DATA_SEPARATOR, eventData ?? []);

    /// <summary>Returns the event as it is sent, for <see cref="RemoveEvent"/>; nothing without a button.</summary>
    public static string ClickAttachEvent(this NavButton button, string eventName, IEnumerable<string> eventData) =>
        Attach(button.OrNull()?.ClickEvents, eventName, eventData);

    /// <inheritdoc cref="ClickAttachEvent"/>
    public static string PushAttachEvent(this NavButton button, string eventName, IEnumerable<string> eventData) =>
        Attach(button.OrNull()?.PressEvents, eventName, eventData);

    static string Attach(List<string> events, string eventName, IEnumerable<string> eventData)
    {
        if (events == null)
            return "";
        events.Add(GetEventName(eventName, eventData));
        return events[^1];
    }

    /// <summary>Takes the event away from what a click sends, and from nothing else.</summary>
    [Unused]
    public static void RemoveEvent(this NavButton button, string eventName) =>
        button.OrNull()?.ClickEvents.Remove(eventName);
}
