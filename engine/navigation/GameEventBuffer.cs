namespace Korvo.Engine;

/// <summary>Stores events that carry data, until the screen that needs the data removes them.</summary>
public static class GameEventBuffer
{
    static readonly List<GameEventMessage> Events = [];

    /// <summary>Starts to store events. Further calls have no effect.</summary>
    public static void Subscribe() => Channel.AddHandler<GameEventMessage>(Record);

    static void Record(GameEventMessage e)
    {
        if (e.IsBuffered)
            Events.Add(e);
    }

    public static bool HasEvent(string eventName) => Events.Exists(e => e.EventName == eventName);

    /// <summary>Removes and returns the oldest event with this name, or null if there is none.</summary>
    public static GameEventMessage TakeFirst(string eventName) =>
        TakeFound(Events.FindIndex(e => e.EventName == eventName));

    /// <summary>Removes and returns the newest event with this name, or null if there is none.</summary>
    public static GameEventMessage TakeLast(string eventName) =>
        TakeFound(Events.FindLastIndex(e => e.EventName == eventName));

    /// <param name="index">The result of a search: negative if no event was found.</param>
    static GameEventMessage TakeFound(int index)
    {
        if (index < 0)
            return null;

        var e = Events[index];
        Events.RemoveAt(index);
        return e;
    }

    internal static void Reset() => Events.Clear();
}
