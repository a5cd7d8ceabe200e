namespace Korvo.App;

using Korvo.Game.Mail;
using Korvo.Game.Player;
using Korvo.Game.Quests;

/// <summary>The project's services for the campaign, quests and mail.</summary>
sealed class CampaignServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(63, c => c.Bind<QuestData>().WithInterfaces());
        order.At(71, c => c.Bind<ActivityStorage>().WithInterfaces());
        order.At(80, c => c.Bind<CampaignStorage>().WithInterfaces());
        order.At(137, c => c.Bind<MailController>().WithInterfaces());

        order.AtEnd(c => c.Bind<MainQuestCategory.BaseQuestFactory>());
        order.AtEnd(c => c.Bind<DailyQuestCategory.DailyQuestFactory>());
    }
}
