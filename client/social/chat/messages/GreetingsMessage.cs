/*
 * Holds localization keys instead of finished text, so each read translates again, and always
 * counts as viewed.
 */
namespace Korvo.Social;

using Korvo.Core;
using Korvo.Protocol;

/// <summary>The game's greeting at the start of a channel.</summary>
[Variant(ChatMessageType.GreetingsMessage)]
public sealed class GreetingsMessage : BaseChatMessage
{
    [Unused]
    public override ChatMessageType MessageType => ChatMessageType.GreetingsMessage;
    public override string ContentText => Text.Translate();
    public override bool IsViewed => true;
    public string TitleText => "greetings_message_title".Translate();
}
