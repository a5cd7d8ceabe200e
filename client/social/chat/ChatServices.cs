/*
 * Tells the container how to build the chat: shared services at fixed places in the order, and
 * factories for channels, messages and tabs at the end.
 */
namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for the chat.</summary>
sealed class ChatServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(161, c => c.Bind<ChatModel>().Lazy());
        order.AddAt(162, c => c.Bind<MuteController>().Lazy());
        order.AddAt(163, c => c.Bind<AllChannelConfigs>().Lazy());
        order.AddAt(164, c => c.Bind<ChannelsData>().Lazy());
        order.AddAt(165, c => c.Bind<ChatMessageFactory>());
        // Comes after ChatModel, AllChannelConfigs, ChannelsData and ChatMessageFactory, which its
        // constructor takes.
        order.AddAt(166, c => c.Bind<ChatController>().WithInterfaces());

        order.AddLast(c => c.Bind<ChannelInfo.Factory>());
        order.AddLast(c => c.Bind<PersonCard.Factory>());
        order.AddLast(c => c.Bind<UserChatMessage.Factory>());
        order.AddLast(c => c.Bind<ModeratorChatMessage.Factory>());
        order.AddLast(c => c.Bind<ClanHeraldicEntity.Factory>());
        // A tab's factory takes only the id and the ChannelInfo; the constructor's other arguments
        // must come from the container.
        order.AddLast(c => c.Bind<ChatChannelCategory.ChatCategoryFactory>());
        order.AddLast(c => c.Bind<PrivateChannelCategory.PrivateChatCategoryFactory>());
        order.AddLast(c => c.Bind<ClanChannelCategory.ClanChannelCategoryFactory>());
    }
}
