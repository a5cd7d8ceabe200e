namespace Korvo.Protocol;

/// <summary>A received event: its name, and its record as JSON. The record is null if the event has none.</summary>
public sealed record SocketEvent(string name, string data);

/// <summary>Splits the JSON array of an event. The record stays text, so that another thread can parse it.</summary>
public sealed class Parser
{
    /// <exception cref="SocketProtocolError">The text is not an array that starts with a name.</exception>
    public SocketEvent Parse(string json)
    {
        // The name ends at the first comma: no event has one in its name.
        var comma = json?.IndexOf(',') ?? -1;
        var end = comma < 0 ? json?.Length - 1 ?? 0 : comma;
        if (end < 4 || json[0] != '[' || json[1] != '"' || json[end - 1] != '"' || json[^1] != ']')
            throw new SocketProtocolError("Invalid parse " + SocketProtocolError.GetExcerpt(json));
        return new(json[2..(end - 1)], comma < 0 ? null : json[(comma + 1)..^1]);
    }
}
