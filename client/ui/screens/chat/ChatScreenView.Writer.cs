namespace Korvo.UI;

using Korvo.Const;
using Korvo.Remote;
using Korvo.Social;

/// <summary>What the player does with the writer of the message that he has tapped; the message itself offers the rest.</summary>
public sealed partial class ChatScreenView
{
    UserChatMessage Chosen => _cache.GetData<UserChatMessage>(UIConst.SELECTED_CHAT_MESSAGE_CACHE_NAME);

    void WritePrivately() => Chosen?.CreatePrivateChannel();
    void ToggleMute() => Chosen?.OnMuteClick();

    /// <summary>One that was hidden or removed meanwhile, or stands in another channel, is no longer looked at.</summary>
    void DropChosen()
    {
        if (Chosen is { } message && Channel?.ReceivedMessages.Contains(message) != true) _cache.AddCacheData(UIConst.SELECTED_CHAT_MESSAGE_CACHE_NAME, null);
    }
}
