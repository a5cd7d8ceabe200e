namespace Korvo.App;

using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Social;

/// <summary>The project's services for friends, their duels, and the profiles of other players.</summary>
sealed class FriendServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(97, c => c.Bind<OtherPlayerInfoModel>());
        order.At(127, c => c.Bind<FriendsNotificationSource>().WithInterfaces());
        order.At(199, c => c.Bind<FriendsFactory>().WithInterfaces());
        order.At(200, c => c.Bind<FriendsStorage>().WithInterfaces());
        order.At(201, c => c.Bind<FriendsController>().WithInterfaces());
        order.At(202, c => c.Bind<FriendsDuelController>().WithInterfaces());
        order.At(203, c => c.Bind<FriendsDuelInviteController>().WithInterfaces());

        order.AtEnd(c => c.Bind<SocialPages>());
        order.AtEnd(c => c.Bind<FriendContext>());
        order.AtEnd(c => c.Bind<ActiveFriendEntity.Factory>());
        order.AtEnd(c => c.Bind<SentFriendEntity.Factory>());
        order.AtEnd(c => c.Bind<ReceivedFriendEntity.Factory>());
        order.AtEnd(c => c.Bind<BlockedFriendEntity.Factory>());
        order.AtEnd(c => c.Bind<SearchedFriendEntity.Factory>());
        order.AtEnd(c => c.Bind<FriendCategory.FriendCategoryFactory>());
        // A service of the project and not of the town, because the arena also opens profiles.
        order.AtEnd(c => c.Bind<OtherPlayerController>());
    }
}
