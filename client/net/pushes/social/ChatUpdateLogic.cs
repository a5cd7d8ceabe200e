/*
 * Hands a pushed message to ChatController together with the channel that it names, and marks it
 * as not belonging to the last messages.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Receives a new message of a chat channel.</summary>
public sealed class ChatUpdateLogic(AsyncDeserialize deserialize, ChatController chat) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<ReceivedChatMessageData>(
            jsonObject,
            record => chat.OnChannelMessagesReceived(record.Channel, record, isLastMessages: false)
        );
}
