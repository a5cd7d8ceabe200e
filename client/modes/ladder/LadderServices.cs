namespace Korvo.App;

using Korvo.Game.Controllers;
using Korvo.Game.Ladder;

/// <summary>The project's services for the ladder.</summary>
sealed class LadderServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.Add(58, c => c.Bind<LadderController>().WithInterfaces());
        order.Add(81, c => c.Bind<LadderStorage>());
        order.Add(126, c => c.Bind<PvPChestNotificationSource>().WithInterfaces());

        order.AddLast(c => c.Bind<LadderLeague.LadderLeagueFactory>());
        order.AddLast(c => c.Bind<LeaderboardRow.Factory>());
        order.Add(167, c => c.Bind<LeaderboardRowFactory>());
        order.AddLast(c => c.Bind<LeaderboardCategory.LeaderboardCategoryFactory>());
    }
}
