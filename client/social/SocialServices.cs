/*
 * Registers the clan services in the project's service order. Those whose turn matters relative to
 * others get a number, the rest are added without one. The numbers are shared with the other
 * subsystems, so a changed number can also move a service past one that is registered elsewhere.
 */
namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for chat, friends and clans.</summary>
sealed class SocialServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(129, c => c.Bind<ClanRequestsNotificationSource>().WithInterfaces());
        // At 129 and 130 the badge sources are initialized long before the clan services at 204 to
        // 208, so their initialization cannot rely on anything that those set up in theirs.
        order.AddAt(130, c => c.Bind<PersonalClanRequestsNotificationSource>().WithInterfaces());
        // Follows directly on the friends' services, which take 199 to 203.
        order.AddAt(204, c => c.Bind<ClansController>().WithInterfaces());
        order.AddAt(205, c => c.Bind<ClansStorage>().WithInterfaces());
        order.AddAt(206, c => c.Bind<ClanEntitiesFactory>());
        order.AddAt(207, c => c.Bind<ClanMembersFactory>());
        order.AddAt(208, c => c.Bind<ClanRequestEntityFactory>());

        order.AddLast(c => c.Bind<BaseClanCategory.CategoryFactory>());
        order.AddLast(c => c.Bind<ClanContext>());
        order.AddLast(c => c.Bind<ClanInvitations>());
        order.AddLast(c => c.Bind<ClanDuels>().WithInterfaces());
        order.AddLast(c => c.Bind<MyClanEntity.Factory>());
        order.AddLast(c => c.Bind<SearchedClanEntity.Factory>());
        order.AddLast(c => c.Bind<ClanMemberEntity.Factory>());
        order.AddLast(c => c.Bind<PersonalSentClanRequestEntity.Factory>());
        order.AddLast(c => c.Bind<PersonalReceivedClanRequestEntity.Factory>());
        order.AddLast(c => c.Bind<MyClanReceivedJoinRequestEntity.Factory>());
        order.AddLast(c => c.Bind<MyClanSentJoinRequestEntity.Factory>());
    }
}
