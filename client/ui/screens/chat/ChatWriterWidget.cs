namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Social;

/// <summary>Buttons in the chat that act on the player whose message is selected.</summary>
public sealed class ChatWriterWidget : Component
{
    CacheDataController _cache;

    [Inject]
    void Construct(CacheDataController cache) => _cache = cache;

    UserChatMessage Message => _cache.GetData<UserChatMessage>(UIConst.SELECTED_CHAT_MESSAGE_CACHE_NAME);

    void WritePrivately() => Message?.CreatePrivateChannel();

    void ToggleMute() => Message?.OnMuteClick();
}
