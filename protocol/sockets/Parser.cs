namespace Korvo.Protocol;

/// <summary>A received event: its name, and its record as JSON. The record is null if the event has none.</summary>
public sealed record SocketEvent(string name, string data);

/// <summary>Splits the JSON array of an event. The record stays text, so that another thread can parse it.</summary>
public sealed class Parser
{
    /// <exception cref="SocketProtocolError">The text is not an array that starts with a name.</exception>
    public SocketEvent Parse(string json)
    {
        // In ["name",{...}], the name ends at the first comma, because no event has one in its name.
        int comma = json?.IndexOf(',') ?? -1;
        int nameEnd = comma < 0 ? json?.Length - 1 ?? 0 : comma;
        // The shortest start is ["a", with four characters.
        bool startsWithName = nameEnd >= 4 && json[0] == '[' && json[1] == '"' && json[nameEnd - 1] == '"';
        if (!startsWithName || json[^1] != ']')
            throw new SocketProtocolError("Invalid parse " + SocketProtocolError.GetExcerpt(json));

        string name = json[2..(nameEnd - 1)];
        return new(name, comma < 0 ? null : json[(comma + 1)..^1]);
    }
}
