namespace Korvo.Protocol;

/// <summary>A received event: its name, and its record as JSON. The record is null if the event has none.</summary>
public sealed record SocketEvent(string name, string data);

/// <summary>Splits the JSON array of an event. The record stays text, so that another thread can parse it.</summary>
public sealed class Parser
{
    /// <exception cref="SocketProtocolError">The text is not an array that starts with a name.</exception>
    public SocketEvent Parse(string json)
    {
        if (json is not ['[', .., ']'])
            throw CreateException();

        // An event is ["name"] or ["name",data]. No event has a comma in its name.
        int comma = json.IndexOf(',');
        bool hasData = comma >= 0;
        int nameEnd = hasData ? comma : json.Length - 1;
        var quotedName = json.AsSpan(1, nameEnd - 1);
        if (quotedName.Length < 3 || quotedName[0] != '"' || quotedName[^1] != '"')
            throw CreateException();

        return new(quotedName[1..^1].ToString(), hasData ? json[(comma + 1)..^1] : null);

        SocketProtocolError CreateException() => new("Invalid parse " + SocketProtocolError.GetExcerpt(json));
    }
}
