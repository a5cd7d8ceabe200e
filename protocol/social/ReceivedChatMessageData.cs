namespace Korvo.Remote;

/// <summary>A message in a chat channel. Unlike in other records, DataType is a number.</summary>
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

/// <summary>The reply with the latest messages of a channel.</summary>
public sealed class ReceivedChatHistoryData : RemoteModel
{
    public string ChannelId;
    public ReceivedChatMessageData[] Messages;
}
