/*
 * Passes the pushed list of chat channels to ChatController; single new messages arrive through
 * ChatUpdateLogic.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Logging;
using Korvo.Remote;
using Korvo.Social;

public sealed class UpdateChatChannelsLogic(AsyncDeserialize deserialize, ChatController chat) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<ChatChannelsResponse>(
            jsonObject,
            record =>
            {
                // Logged first, so the arrival is recorded even if the controller then fails.
                VantorLog.Log(LogCategory.REMOTE, "Chat channels updated");
                chat.ReceiveChannelsData(record);
            }
        );
}
