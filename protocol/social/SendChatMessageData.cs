/*
 * Holds the fields of two chat requests, without logic; a new SendChatMessageData has the channel
 * "general" until another is set.
 */
namespace Korvo.Remote;

/// <summary>Sends a message to a channel.</summary>
public sealed class SendChatMessageData : IRemoteData
{
    public string Channel { get; set; } = "general";
    public long ID { get; set; }
    public string DataType { get; set; }
    public string Error { get; set; }
    public string Message { get; set; }
}

public sealed class GetChatHistoryData : IdFirstRequest
{
    public string Error;
}
