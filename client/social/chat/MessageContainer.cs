namespace Korvo.Social;

/// <summary>A message in a form that can be stored.</summary>
[Unused]
public sealed class MessageContainer
{
    /// <summary>The id that the message gets when it is loaded.</summary>
    public int id;
    public DateTime timeStamp;

    /// <summary>The message as JSON. Its "MessageType" determines the class.</summary>
    public string message;
}
