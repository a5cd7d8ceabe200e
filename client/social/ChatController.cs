/*
 * Keeps received chat messages in memory, one list per channel id, in order of arrival.
 */
namespace Korvo.Social;

using Korvo.Remote;

/// <summary>What is said in the player's chat channels.</summary>
public sealed class ChatController
{
    readonly Dictionary<string, List<ReceivedChatMessageData>> _messages = [];

    public IReadOnlyList<ReceivedChatMessageData> GetMessages(string channelId) => _messages.GetValueOrDefault(channelId) ?? [];

    public void OnChannelMessagesReceived(string channelId, ReceivedChatMessageData message)
    {
        // TryAdd creates the list together with the first message, so only later ones need Add; a
        // null id is dropped.
        if (channelId != null && !_messages.TryAdd(channelId, [message])) _messages[channelId].Add(message);
    }
}
