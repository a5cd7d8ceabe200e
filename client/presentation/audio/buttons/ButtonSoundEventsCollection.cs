namespace Korvo.Audio;

using Korvo.Engine;

/// <summary>The sounds of a button as a template or a table lists them.</summary>
public sealed class ButtonSoundEventsCollection
{
    List<Event> _events = [];

    /// <summary>For <see cref="ButtonSoundsBase"/>; of two sounds for the same thing the last one counts.</summary>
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
