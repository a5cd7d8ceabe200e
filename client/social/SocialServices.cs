namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for chat, friends and clans.</summary>
sealed class SocialServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(129, c => c.Bind<ClanRequestsNotificationSource>().WithInterfaces());
        order.At(130, c => c.Bind<PersonalClanRequestsNotificationSource>().WithInterfaces());
        order.At(204, c => c.Bind<ClansController>().WithInterfaces());
        order.At(205, c => c.Bind<ClansStorage>().WithInterfaces());
        order.At(206, c => c.Bind<ClanEntitiesFactory>());
        order.At(207, c => c.Bind<ClanMembersFactory>());
        order.At(208, c => c.Bind<ClanRequestEntityFactory>());

        order.AtEnd(c => c.Bind<BaseClanCategory.CategoryFactory>());
        order.AtEnd(c => c.Bind<ClanContext>());
        order.AtEnd(c => c.Bind<ClanInvitations>());
        order.AtEnd(c => c.Bind<ClanDuels>().WithInterfaces());
        order.AtEnd(c => c.Bind<MyClanEntity.Factory>());
        order.AtEnd(c => c.Bind<SearchedClanEntity.Factory>());
        order.AtEnd(c => c.Bind<ClanMemberEntity.Factory>());
        order.AtEnd(c => c.Bind<PersonalSentClanRequestEntity.Factory>());
        order.AtEnd(c => c.Bind<PersonalReceivedClanRequestEntity.Factory>());
        order.AtEnd(c => c.Bind<MyClanReceivedJoinRequestEntity.Factory>());
        order.AtEnd(c => c.Bind<MyClanSentJoinRequestEntity.Factory>());
    }
}
