namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for the chat.</summary>
sealed class ChatServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(161, c => c.Bind<ChatModel>().Lazy());
        order.At(162, c => c.Bind<MuteController>().Lazy());
        order.At(163, c => c.Bind<AllChannelConfigs>().Lazy());
        order.At(164, c => c.Bind<ChannelsData>().Lazy());
        order.At(165, c => c.Bind<ChatMessageFactory>());
        order.At(166, c => c.Bind<ChatController>().WithInterfaces());

        order.AtEnd(c => c.Bind<ChannelInfo.Factory>());
        order.AtEnd(c => c.Bind<PersonCard.Factory>());
        order.AtEnd(c => c.Bind<UserChatMessage.Factory>());
        order.AtEnd(c => c.Bind<ModeratorChatMessage.Factory>());
        order.AtEnd(c => c.Bind<ClanHeraldicEntity.Factory>());
        order.AtEnd(c => c.Bind<ChatChannelCategory.ChatCategoryFactory>());
        order.AtEnd(c => c.Bind<PrivateChannelCategory.PrivateChatCategoryFactory>());
        order.AtEnd(c => c.Bind<ClanChannelCategory.ClanChannelCategoryFactory>());
    }
}
