namespace Korvo.Remote;

/// <summary>Complains about a message, or removes it, by the event that carries this.</summary>
public sealed class MessageComplaintRequestModel : RemoteRequest
{
    public string ChannelId;
    public string MessageId;
    public string Error;
}

/// <summary>Keeps a player from writing for a while.</summary>
public sealed class ChatBanPlayerRequestModel : RemoteRequest
{
    public int PlayerId;
    public int SecondsToBan;
    public string Error;
}

/// <summary>Changes the language of the public channels.</summary>
public sealed class ChatChangeLocalizationRequestModel : RemoteRequest
{
    public string LanguageCode;
    public string Error;
}

/// <summary>Tells that a message was removed.</summary>
[Variant]
public sealed class ChatMessageReplaceModel : RemoteModel
{
    public bool Deleted;
    public string MessageId;
    public string ChannelId;
}
