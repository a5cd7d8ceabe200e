namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for chat, friends and clans.</summary>
sealed class SocialServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(152, c => c.Bind<InvestmentsController>().WithInterfaces());
        order.At(164, c => c.Bind<ChannelsData>().Lazy());
        order.At(166, c => c.Bind<ChatController>().WithInterfaces());
        order.At(200, c => c.Bind<FriendsStorage>().WithInterfaces());
        order.At(204, c => c.Bind<ClansController>());
        order.At(205, c => c.Bind<ClansStorage>().WithInterfaces());

        order.AtEnd(c => c.Bind<ChatChannelCategory.ChatCategoryFactory>());
        order.AtEnd(c => c.Bind<PrivateChannelCategory.PrivateChatCategoryFactory>());
        order.AtEnd(c => c.Bind<ClanChannelCategory.ClanChannelCategoryFactory>());
        order.AtEnd(c => c.Bind<BaseClanCategory.CategoryFactory>());
    }
}
