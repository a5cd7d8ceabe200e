namespace Korvo.Logging;

/// <summary>A record for the log collector.</summary>
public interface JsonObject
{
    /// <summary>Converts the record to the text that is sent. Despite the name, it is not JSON.</summary>
    [Unused]
    string ToJson();
}
