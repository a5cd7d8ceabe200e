namespace Korvo.App;

using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Social;

/// <summary>The project's services for friends, their duels, and the profiles of other players.</summary>
sealed class FriendServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(97, c => c.Bind<OtherPlayerInfoModel>());
        order.AddAt(127, c => c.Bind<FriendsNotificationSource>().WithInterfaces());
        order.AddAt(199, c => c.Bind<FriendsFactory>().WithInterfaces());
        order.AddAt(200, c => c.Bind<FriendsStorage>().WithInterfaces());
        order.AddAt(201, c => c.Bind<FriendsController>().WithInterfaces());
        order.AddAt(202, c => c.Bind<FriendsDuelController>().WithInterfaces());
        order.AddAt(203, c => c.Bind<FriendsDuelInviteController>().WithInterfaces());

        order.AddLast(c => c.Bind<SocialPages>());
        order.AddLast(c => c.Bind<FriendContext>());
        order.AddLast(c => c.Bind<ActiveFriendEntity.Factory>());
        order.AddLast(c => c.Bind<SentFriendEntity.Factory>());
        order.AddLast(c => c.Bind<ReceivedFriendEntity.Factory>());
        order.AddLast(c => c.Bind<BlockedFriendEntity.Factory>());
        order.AddLast(c => c.Bind<SearchedFriendEntity.Factory>());
        order.AddLast(c => c.Bind<FriendCategory.FriendCategoryFactory>());
        // Belongs to the project and not only to the town, because the arena also opens profiles.
        order.AddLast(c => c.Bind<OtherPlayerController>());
    }
}
