/*
 * Registers the ladder's classes in a ServiceOrder, some at a numbered position and the others
 * through AddLast.
 */
namespace Korvo.App;

using Korvo.Game.Controllers;
using Korvo.Game.Ladder;

/// <summary>The project's services for the ladder.</summary>
sealed class LadderServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.AddAt(58, c => c.Bind<LadderController>().WithInterfaces());
        order.AddAt(81, c => c.Bind<LadderStorage>());
        order.AddAt(126, c => c.Bind<PvPChestNotificationSource>().WithInterfaces());

        // LadderStorage needs this factory in its constructor and passes it on to
        // LadderSeasonData, which uses it to create a league for each tier of the season.
        order.AddLast(c => c.Bind<LadderLeague.LadderLeagueFactory>());
        order.AddLast(c => c.Bind<LeaderboardRow.Factory>());
        order.AddAt(167, c => c.Bind<LeaderboardRowFactory>());
        order.AddLast(c => c.Bind<LeaderboardCategory.LeaderboardCategoryFactory>());
    }
}
