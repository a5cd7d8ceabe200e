namespace Korvo.Engine;

/// <summary>A named event that can make the navigation graph open another screen.</summary>
public sealed class GameEventMessage(
    string eventName,
    SceneObject source = null,
    object data = null,
    bool isBuffered = false
) : ChannelMessage
{
    /// <summary>Closes the current screen or popup, like the player's back button.</summary>
    public const string Back = "Back";

    public string EventName => eventName;

    /// <summary>The object that has sent the event, or null.</summary>
    public SceneObject Source => source;
    public object Data => data;

    /// <summary>If true, the event is stored in the <see cref="GameEventBuffer"/> until a screen removes it.</summary>
    public bool IsBuffered => isBuffered;

    public static void SendEvent(
        string eventName,
        SceneObject source = null,
        object data = null,
        bool isBuffered = false
    ) => Channel.Send(new GameEventMessage(eventName, source, data, isBuffered));

    public static void SendBack(SceneObject source = null) => SendEvent(Back, source);
}
