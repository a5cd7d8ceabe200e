namespace Korvo.Remote;

/// <summary>Opens a private channel with another player.</summary>
public sealed class ChatOpenChannelRequestModel : RemoteRequest
{
    public int OtherPlayerId;
    public string Error;
}

public sealed class ChatOpenChannelResponseModel : RemoteModel
{
    public string ChannelId;
}
