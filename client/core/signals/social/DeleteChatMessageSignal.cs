namespace Korvo.Core.Signals;

/// <summary>A moderator removes a message.</summary>
public sealed class DeleteChatMessageSignal(int messageId, string serverId) : IGameSignal
{
    public int MessageId => messageId;
    public string ServerId => serverId;
}
