namespace Korvo.Engine;

/// <summary>A named event that can lead the navigation from one screen to another.</summary>
public sealed class GameEventMessage(
    string eventName,
    SceneObject source = null,
    object data = null,
    bool isBuffered = false
) : ChannelMessage
{
    /// <summary>Leaves the screen or popup of now, like the player's back button.</summary>
    public const string Back = "Back";

    public string EventName => eventName;

    /// <summary>The object that sent it, if any.</summary>
    public SceneObject Source => source;
    public object Data => data;

    /// <summary>Kept in the <see cref="GameEventBuffer"/> until a screen takes it.</summary>
    public bool IsBuffered => isBuffered;

    public static void SendEvent(
        string eventName,
        SceneObject source = null,
        object data = null,
        bool isBuffered = false
    ) => Channel.Send(new GameEventMessage(eventName, source, data, isBuffered));

    public static void SendBack(SceneObject source = null) => SendEvent(Back, source);
}
