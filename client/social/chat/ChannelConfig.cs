namespace Korvo.Social;

using Korvo.Protocol;
using Korvo.Remote;

/// <summary>The settings for channels of one type.</summary>
[Discriminator(nameof(TypeId))]
public class ChannelConfig
{
    public ChannelTypes TypeId;
    public string Icon;
    public string Title;

    /// <summary>The prefix for the ids of these channels' tabs.</summary>
    public string CategoryId;

    public bool IsNeedShowGreetingMessage;

    [Unused]
    public bool ComingSoon;

    /// <summary>
    /// Whether only developers can write in these channels. Messages there are never shown as unread.
    /// </summary>
    public bool DevsOnly;
}

[Variant(ChannelTypes.PublicChannel)]
public sealed class MainPublicChannel : ChannelConfig
{
    [Unused]
    public int MessageCost;
}
