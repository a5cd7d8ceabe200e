namespace Korvo.Engine;

/// <summary>Asks the navigation whether any node has a route for an event.</summary>
public sealed class WayQuestion(string eventName) : ChannelMessage
{
    public string EventName => eventName;
    public bool IsKnown { get; set; }

    public static bool Ask(string eventName)
    {
        var question = new WayQuestion(eventName);
        Channel.Send(question);
        return question.IsKnown;
    }
}
