namespace Korvo.Social;

using Korvo.Core;
using Korvo.Protocol;

/// <summary>A notice that replaces a hidden or removed message.</summary>
[Variant(ChatMessageType.SystemAlertMessage)]
public sealed class SystemAlertMessage : BaseChatMessage
{
    public string AlertIcon;

    [Unused]
    public override ChatMessageType MessageType => ChatMessageType.SystemAlertMessage;
    public override string ContentText => Text.Translate();
    public override bool IsViewed => true;
}
