namespace Korvo.App;

using Korvo.Game.Controllers;
using Korvo.Game.Quests;

/// <summary>The project's services for quests.</summary>
sealed class QuestServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(52, c => c.Bind<QuestFactory>());
        order.At(53, c => c.Bind<QuestController>().WithInterfaces());
        order.At(63, c => c.Bind<QuestData>().WithInterfaces());
        order.At(131, c => c.Bind<QuestNotificationSource>().WithInterfaces());
        order.AtEnd(c => c.Bind<MainQuestCategory.BaseQuestFactory>());
        order.AtEnd(c => c.Bind<DailyQuestCategory.DailyQuestFactory>());
        order.AtEnd(c => c.Bind<BaseQuest.Factory>());
        order.AtEnd(c => c.Bind<DailyRewardQuest.DailyRewardFactory>());
        order.AtEnd(c => c.Bind<TutorialQuest.TutorialQuestFactory>());
        order.AtEnd(c => c.Bind<DailyQuest.Factory>());
    }
}
