namespace Korvo.Remote;

/// <summary>A message of a chat channel. Its "DataType" is a number and names no record.</summary>
public sealed class ReceivedChatMessageData : RemoteModel
{
    public ClanHeraldicDto ClanHeraldic;
    public string Id;
    public int Time;
    public new int DataType;
    public MessageType MessageType;
    public string Channel;
    public string Name;
    public string Icon;
    public string Border;
    public int Owner;
    public string Message;
}

/// <summary>The messages of a channel so far.</summary>
public sealed class ReceivedChatHistoryData : RemoteModel
{
    public string ChannelId;
    public ReceivedChatMessageData[] Messages;
}
