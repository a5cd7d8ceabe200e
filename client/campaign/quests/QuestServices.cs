namespace Korvo.App;

using Korvo.Game.Controllers;
using Korvo.Game.Quests;

/// <summary>The project's services for quests.</summary>
sealed class QuestServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(52, c => c.Bind<QuestFactory>());
        order.AddAt(53, c => c.Bind<QuestController>().WithInterfaces());
        order.AddAt(63, c => c.Bind<QuestData>().WithInterfaces());
        order.AddAt(131, c => c.Bind<QuestNotificationSource>().WithInterfaces());

        // The order of these does not matter.
        order.AddLast(c => c.Bind<MainQuestCategory.BaseQuestFactory>());
        order.AddLast(c => c.Bind<DailyQuestCategory.DailyQuestFactory>());
        order.AddLast(c => c.Bind<BaseQuest.Factory>());
        order.AddLast(c => c.Bind<DailyRewardQuest.DailyRewardFactory>());
        order.AddLast(c => c.Bind<TutorialQuest.TutorialQuestFactory>());
        order.AddLast(c => c.Bind<DailyQuest.Factory>());
    }
}
