namespace Korvo.Engine;

/// <summary>Asks the navigation whether any node has a route for an event.</summary>
public sealed class RouteQuery(string eventName) : ChannelMessage
{
    public string EventName => eventName;
    public bool HasMatch { get; set; }

    public static bool HasRoute(string eventName)
    {
        var query = new RouteQuery(eventName);
        Channel.Send(query);
        return query.HasMatch;
    }
}
