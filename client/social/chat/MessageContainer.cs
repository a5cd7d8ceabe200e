namespace Korvo.Social;

/// <summary>A message as a text that can be kept.</summary>
[Unused]
public sealed class MessageContainer
{
    /// <summary>Which id the message gets.</summary>
    public int id;
    public DateTime timeStamp;

    /// <summary>A record of the class that its "MessageType" names.</summary>
    public string message;
}
