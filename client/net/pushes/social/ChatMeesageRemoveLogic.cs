/*
 * Logs a pushed removal and passes the whole record on to ChatController.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Logging;
using Korvo.Remote;
using Korvo.Social;

/// <summary>A moderator has removed a message.</summary>
public sealed class ChatMeesageRemoveLogic(AsyncDeserialize deserialize, ChatController chat) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<ChatMessageReplaceModel>(
            jsonObject,
            record =>
            {
                // Written before the removal, so this line shows that the push has arrived, not
                // that the message is gone.
                VantorLog.Log(LogCategory.REMOTE, "Chat message removed");
                chat.RemoveMessage(record);
            }
        );
}
