namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Social;

/// <summary>
/// What the player does with the writer of the message that he has tapped, besides what the message itself offers.
/// </summary>
public sealed class ChatWriterWidget : Component
{
    CacheDataController _cache;

    [Inject]
    void Construct(CacheDataController cache) => _cache = cache;

    UserChatMessage Message => _cache.GetData<UserChatMessage>(UIConst.SELECTED_CHAT_MESSAGE_CACHE_NAME);

    void WritePrivately() => Message?.CreatePrivateChannel();

    void ToggleMute() => Message?.OnMuteClick();
}
