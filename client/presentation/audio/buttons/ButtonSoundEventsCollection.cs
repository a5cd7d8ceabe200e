namespace Korvo.Audio;

using Korvo.Engine;

/// <summary>The sounds of a button, as a template lists them.</summary>
public sealed class ButtonSoundEventsCollection
{
    List<Event> _events = [];

    /// <summary>
    /// Converts the list for <see cref="ButtonSoundsBase"/>. If an event has several sounds, the last one is used.
    /// </summary>
    [Unused]
    public Dictionary<ButtonEvent, EventReference> GetDict()
    {
        var events = new Dictionary<ButtonEvent, EventReference>();
        foreach (var e in _events)
            events[e.ButtonEvent] = e.EventReference;
        return events;
    }

    public sealed class Event
    {
        [Unused]
        public ButtonEvent ButtonEvent;

        [Unused]
        public EventReference EventReference;
    }
}
