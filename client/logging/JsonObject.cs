namespace Korvo.Logging;

/// <summary>A record of the log stream, which knows its text form.</summary>
public interface JsonObject
{
    /// <summary>The text on the wire; despite the name it is plain text.</summary>
    [Unused]
    string ToJson();
}
