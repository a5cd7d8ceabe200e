namespace Korvo.Social;

using Korvo.Protocol;
using Korvo.Remote;

/// <summary>How the channels of one type behave.</summary>
[Discriminator(nameof(TypeId))]
public class ChannelConfig
{
    public ChannelTypes TypeId;
    public string Icon;
    public string Title;

    /// <summary>What the ids of the tabs of such channels begin with.</summary>
    public string CategoryId;

    public bool IsNeedShowGreetingMessage;

    [Unused]
    public bool ComingSoon;

    /// <summary>Only developers write in such channels; nothing there counts as unread.</summary>
    public bool DevsOnly;
}

[Variant(ChannelTypes.PublicChannel)]
public sealed class MainPublicChannel : ChannelConfig
{
    [Unused]
    public int MessageCost;
}
