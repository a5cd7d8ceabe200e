namespace Korvo.Social;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player.Categories;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// The tab of a chat channel. The config does not contain it, because channels are created while the game is running.
/// </summary>
public class ChatChannelCategory(string id, ChannelInfo channelInfo, DynamicConfig dynamicConfig)
    : CategoryItem(id, dynamicConfig),
        IDisposable
{
    const string ICON = "chat_icon_region_white";

    protected readonly ChannelInfo _channelInfo = channelInfo;

    public string ChannelId => _channelInfo.Id;
    public bool IsForModerators => _channelInfo.ChannelType == ChannelTypes.Moderator;
    public bool IsHaveNewMessages => _channelInfo.IsHaveNewMessages;
    public int NewMessagesCount => _channelInfo.NewMessagesCount;
    public override string LocalizedName => ("chat_channel_" + ChannelId).Translate();

    protected override CategoryTemplateDTO GetCategoryConfig(string id, DynamicConfig dynamicConfig) =>
        new()
        {
            ID = id,
            Icon = ICON,
            SelectedIcon = ICON,
            SortOrder = this is PrivateChannelCategory ? 0 : 1,
        };

    /// <summary>Called when the list of channels has changed. All tabs are then replaced.</summary>
    public virtual void Dispose() { }

    public sealed class ChatCategoryFactory : Factory<string, ChannelInfo, ChatChannelCategory>;
}
