namespace Korvo.Remote;

/// <summary>Reports a message to the moderators, or removes it. The event decides which.</summary>
public sealed class MessageComplaintRequestModel : RemoteRequest
{
    public string ChannelId;
    public string MessageId;
    public string Error;
}

/// <summary>Prevents a player from writing in the chat for a while. Only moderators can do this.</summary>
public sealed class ChatBanPlayerRequestModel : RemoteRequest
{
    public int PlayerId;
    public int SecondsToBan;
    public string Error;
}

/// <summary>Changes the language of the player's public channels.</summary>
public sealed class ChatChangeLocalizationRequestModel : RemoteRequest
{
    public string LanguageCode;
    public string Error;
}

/// <summary>Sent when a moderator has removed a message.</summary>
[Variant]
public sealed class ChatMessageReplaceModel : RemoteModel
{
    public bool Deleted;
    public string MessageId;
    public string ChannelId;
}
